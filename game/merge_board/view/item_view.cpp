/*
 * Switches a board item between its static picture and a copy of an animated skeleton placed at
 * the picture's sibling index. ShowFigure() makes that choice, and Play() and Icon() follow
 * whichever is present. Setup() has to come first, because names are looked up in the container
 * that it stores.
 */
#include "game/merge_board/view/item_view.h"

#include "game/merge_board/view/effects.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"

namespace Game::MergeGames {

void ItemView::Setup(const SkeletonAnimContainer& figures) {
    figures_ = &figures;
    Hide();
}

void ItemView::Hide() {
    ShowFigure({});
    Host().SetActive(false);
}

void ItemView::ShowFigure(const std::string& name) {
    // A name that wasn't found is stored as empty, so asking for it again repeats the lookup,
    // while repeating a valid name keeps the running figure.
    if (name == figureName_) return;
    if (figure_) Destroy(figure_->Host());
    figure_ = nullptr;
    const Skeleton* wanted = name.empty() ? nullptr : figures_->Find(name);
    figureName_ = wanted ? name : "";
    if (!wanted) return;
    figure_ = &Object::Copy(*wanted, &Host());
    figure_->Host().SetIndex(Picture().Host().Index());
    OnFigure();
}

bool ItemView::Play(std::string_view clip) { return figure_ && figure_->Play(clip); }

Object& ItemView::Icon() const { return figure_ ? figure_->Host() : Picture().Host(); }

void ItemView::SetAlpha(float alpha) { group_->SetAlpha(alpha); }

void ItemView::Describe() {
    Class<ItemView> c("Game.MergeGames.ItemView");
    c.bases<Component>();
    c.parts<&ItemView::group_, &ItemView::ground_>();
}

}  // namespace Game::MergeGames
