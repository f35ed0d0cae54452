#include "game/tutorial/tutorial_popup.h"

#include "engine/logging/logger.h"
#include "engine/scenes/location_scene.h"
#include "engine/texts/locale_manager.h"
#include "platform/types/describe.h"

namespace Game {

static const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("TutorialPopup");

void TutorialPopup::SetupCellSettings(const Component& cell, float topOffset, float bottomOffset) {
    cell_ = &cell.Host();
    above_ = topOffset;
    below_ = bottomOffset;
}

bool TutorialPopup::ApplySettings() {
    if (!FindScene()) return false;
    if (MessageId.empty()) return log.Error("MessageId is null or empty"), false;
    if (TemplatePath.empty()) return log.Error("The view's template is null or empty"), false;
    if (!CallScene(ApplySettingsLuaFuncName) || !CallScene(SetupCellSettingsLuaFuncName)) return false;
    parent_ = TutorialHelper::SearchTargetObject(scene_->Host(), Parent, true);
    return bool{parent_};
}

void TutorialPopup::Start() {
    constexpr int order = 94;
    if (!parent_) return;
    view_ = AddView(TemplatePath, order, *parent_);
    if (!view_) return;
    view_->Get<TutorialPopupView>()->message->SetText(texts_->GetString(MessageId));
    Place();
    Movements().Register({.seconds = 0.4f, .ease = Ease::OutBack, .target = view_, .step = [view = view_](float t) {
        view->SetScale(Lerp(0.9f, 1, t));
    }});
}

void TutorialPopup::Place() {
    if (!view_) return;
    view_->SetAnchoredPosition(Position);
    if (cell_)
        PlaceAtCell();
    else if (!Targets.empty())
        PlaceAtTarget();
}

void TutorialPopup::StepAside() {
    const Ref<Object> view = std::exchange(view_, nullptr);
    if (!view) return;
    const Ref<Group> group = view->Get<TutorialPopupView>()->canvasGroup;
    group->SetTakesPointer(false);
    Movements().Register({.seconds = 0.3f, .target = view, .step = [group](float t) { group->SetAlpha(1 - t); }},
                         [view](bool) {
        if (view) Destroy(*view);
    });
}

Rect TutorialPopup::AreaOfTargets() const {
    BoundingBox box;
    for (const Ref<Object>& target : Targets) {
        const Rect bounds = target->RectangleIn(*parent_);
        box.Add({bounds.x, bounds.y});
        box.Add({bounds.XMax(), bounds.YMax()});
    }
    return box.ToRect();
}

// Keeps the targets beside the cell visible as well. If there is no room for that, the text goes where it covers less.
void TutorialPopup::PlaceAtCell() const {
    const Rect area = parent_->Rectangle(), cell = cell_->RectangleIn(*parent_);
    if (!area.Contains(cell.Center())) return log.Error("SetPosition. Parent is not contains focus rect");
    const Rect targets = Targets.empty() ? cell : AreaOfTargets();
    const float height = view_->Size().y, above = targets.YMax() + above_, below = targets.y - below_ - height;
    const bool isAbove = above + height <= area.YMax() || area.YMax() - targets.YMax() > targets.y - area.y;
    const float bottom = isAbove ? std::min(above, area.YMax() - height) : std::max(below, area.y);
    view_->SetLocalPosition({view_->LocalPosition().x, bottom + height / 2});
}

// The target only determines the vertical position.
void TutorialPopup::PlaceAtTarget() const {
    const Vector2 target = parent_->ToLocal(Targets[0]->ToWorld(Targets[0]->Rectangle().Center()));
    view_->SetLocalPosition({view_->LocalPosition().x, target.y + Position.y});
}

void TutorialPopup::Describe() {
    Class<TutorialPopupView> view("Game.TutorialPopupView");
    view.bases<Component>();
    view.parts("canvasGroup", &TutorialPopupView::canvasGroup, "message", &TutorialPopupView::message);
    Class<TutorialPopup> c("Game.TutorialPopup");
    c.bases<IAnimation>();
    c.constructor<Ref<DeduzUrazod::AnimationHandler>, std::shared_ptr<DeduzUrazod::LocaleGroup>>();
    c.field("Parent", &TutorialPopup::Parent);
    c.field("Position", &TutorialPopup::Position);
    c.field("MessageId", &TutorialPopup::MessageId);
    c.field("SetupCellSettingsLuaFuncName", &TutorialPopup::SetupCellSettingsLuaFuncName);
    c.method("SetupCellSettings", &TutorialPopup::SetupCellSettings);
}

}  // namespace Game
