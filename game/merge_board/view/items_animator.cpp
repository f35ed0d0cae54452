#include "game/merge_board/view/items_animator.h"

#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

template class CellMovements<Board, Cell>;

void ItemsAnimator::Setup(Board& board, const std::vector<Ref<Cell>>& cells, const SkeletonAnimContainer& figures) {
    figures_ = &figures;
    Begin(board, cells, board.Settings().BoardItemMoveTime, board.Settings().BoardItemDropTime);
}

void ItemsAnimator::SetupCopy(UiBoardItem& copy) {
    copy.Setup(board_->Settings(), *figures_);
    copy.SetIconView(true);
}

// The position of `picture` is only read after the delay, since it may still be sliding into place until then.
Task<> ItemsAnimator::MoveItemToTask(Ref<Object> picture, BoardItemState item, Vector2 from, float delay) {
    constexpr float rise = 0.2f, near = 1.7f;
    {
        const Copy copy(*this, item, from);
        const Ref<Object> body = copy.Body();
        co_await collected_.Play(
            {.seconds = rise, .delay = delay, .ease = Ease::InBack, .target = body, .step = [body](float t) {
            body->SetScale(Lerp(1, near, t));
        }});
        if (!picture) co_return;
        const Vector2 to = picture->ToWorld(picture->Rectangle().Center());
        const float size = picture->Size().x / body->Size().x;
        Tween flight{
            .seconds = std::clamp((to - from).Length() / 1400, 0.1f, 0.5f), .ease = Ease::InOutSine, .target = body};
        flight.step = [body, from, to, size](float t) {
            body->SetWorldPosition(Lerp(from, to, t));
            body->SetScale(Lerp(near, size, Eased(Ease::InQuad, t)));
        };
        co_await collected_.Play(flight);
    }
    if (picture) ShrinkBriefly(std::move(picture));
}

// Reaction of the order's picture when an item lands on it.
void ItemsAnimator::ShrinkBriefly(Ref<Object> picture) {
    Tween shrinking{.seconds = 0.25f, .target = picture, .settles = true};
    shrinking.step = [picture](float t) { picture->SetScale(1 - 0.3f * std::sin(Pi * t)); };
    collected_.Register(shrinking);
}

Task<bool> ItemsAnimator::RemoveBlocker(int cell, int order) {
    constexpr float untilItBursts = 0.3f;
    Settle(cell);
    bool forced = false;
    {
        const Busy busy(*this, cell);
        if (order > 0) forced = co_await cells_[cell]->Movements.Play({.seconds = 0.25f * static_cast<float>(order)});
        if (!forced) forced = co_await PlayFigure("blocker1_open_anim", cell, untilItBursts);
    }
    if (!forced) Grow(cell);
    co_return forced;
}

Task<bool> ItemsAnimator::OpenChest(int cell) {
    Settle(cell);
    const Busy busy(*this, cell);
    opening_.insert(cell);
    const bool forced = co_await PlayFigure(PictureOf(cell) + "_open", cell, 0);
    opening_.erase(cell);
    co_return forced;
}

std::string ItemsAnimator::PictureOf(int cell) const {
    const BoardItemState& item = (*board_)[cell].Item;
    return board_->Settings().ChainsInfo.Find(item.Type)->GetItemLocaleKey(item.Level);
}

Task<bool> ItemsAnimator::BurstBubble(int cell) {
    constexpr float untilItBursts = 0.1f;
    if (!figures_->Find("bubble_explosion")) LogError("Bubble explosion animation is not found", this);
    Settle(cell);
    bool forced = false;
    {
        const Busy busy(*this, cell);
        forced = co_await PlayFigure("bubble_explosion", cell, untilItBursts);
    }
    if (!forced) Grow(cell);
    co_return forced;
}

// Shows the figure in place of the item, for `seconds`, or for its whole length if 0. Returns immediately if there is
// no such figure.
Task<bool> ItemsAnimator::PlayFigure(std::string name, int cell, float seconds) {
    if (!figures_->Find(name)) co_return false;
    const Ref<Skeleton> figure = &effects_->Play(*figures_->Find(name), cells_[cell]->Center());
    cells_[cell]->Item().Hide();
    Tween passing{.seconds = seconds > 0 ? seconds : figure->Length("start")};
    const bool forced = co_await cells_[cell]->Movements.Play(passing);
    if (forced) figure->Host().SetActive(false);
    co_return forced;
}

void ItemsAnimator::BreakWeb(int cell) {
    if (const Skeleton* web = figures_->Find("web_open_anim")) PlayEffect(*web, cell);
}

void ItemsAnimator::BurstRect(int level, Vector2 at) {
    if (const Skeleton* effect = figures_->Find(fmt::format("blocker{}_open_anim", level))) effects_->Play(*effect, at);
}

void ItemsAnimator::Describe() {
    Class<ItemsAnimator> c("Game.MergeGames.MergeGame.ItemsAnimator");
    c.bases<Component>();
    DescribeParts(c);
}

}  // namespace Game::MergeGames
