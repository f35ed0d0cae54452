/*
 * Shows a guest's message and keeps it beside what the step points at. ApplySettings lets the
 * scene's script add targets and choose a cell, then prepares a hidden text, either the scene's
 * own or a copy of the template. Start fills in the message, shows it and places it; Place can run
 * again whenever the layout changes. StepAside gives the text up, and the null view_ that it
 * leaves turns later calls into no-ops.
 */
#include "game/tutorial/tutorial_popup.h"

#include "engine/logging/logger.h"
#include "engine/scenes/location_scene.h"
#include "engine/texts/locale_manager.h"
#include "platform/types/describe.h"

namespace Game {

static const VortaLog log = LogManager::GetLogger("TutorialPopup");
// A scene can have a text of its own with this name, which is used instead of the template.
static constexpr const char* sceneView = "tutorial_popup";

void TutorialPopup::SetupCellSettings(const Component& cell, float topOffset, float bottomOffset) {
    cell_ = &cell.Host();
    above_ = topOffset;
    below_ = bottomOffset;
}

TutorialPopup::~TutorialPopup() { RemoveUnused(); }

// Removes the text of a step that hasn't begun.
void TutorialPopup::RemoveUnused() {
    // A text from the scene belongs to the scene, so it is only forgotten, not destroyed. The test
    // for null comes first because IsFromScene dereferences view_.
    if (view_ && !IsFromScene()) Destroy(*view_);
    view_ = nullptr;
}

bool TutorialPopup::ApplySettings() {
    RemoveUnused();
    Targets.clear();
    if (!FindScene()) return false;
    if (MessageId.empty()) {
        log.Error("MessageId is null or empty");
        return false;
    }
    if (TemplatePath.empty()) {
        log.Error("The view's template is null or empty");
        return false;
    }
    // Runs before AddText, so the script's targets precede the text in the list.
    if (!CallScene(ApplySettingsLuaFuncName) || !CallScene(SetupCellSettingsLuaFuncName)) return false;
    // Without a parent there is no text: view_ stays null, and the step depends on the script's
    // targets.
    if (!Parent.empty() && !AddText()) return false;
    return !Targets.empty();
}

// Adds the text, which is hidden until the step begins. It is a target as well, so that a button in it can end the step.
bool TutorialPopup::AddText() {
    constexpr int order = 94;
    parent_ = TutorialHelper::SearchTargetObject(scene_->Host(), Parent);
    if (!parent_) return false;
    view_ = scene_->Host().Find(sceneView);
    if (view_)
        view_->SetParent(parent_.Get());
    else
        view_ = AddView(TemplatePath, order, *parent_);
    // Start and StepAside use this component without a check, so a view that lacks it is refused
    // here.
    if (!view_ || !view_->Get<TutorialPopupView>()) {
        RemoveUnused();
        return false;
    }
    view_->SetActive(false);
    Targets.push_back(view_);
    return true;
}

// The name alone decides, so a template's copy must not have this name. Needs a view.
bool TutorialPopup::IsFromScene() const { return view_->Name() == sceneView; }

void TutorialPopup::Start() {
    if (!view_) return;
    const auto* parts = view_->Get<TutorialPopupView>();
    parts->message->SetText(texts_->GetString(MessageId));
    view_->SetActive(true);
    // Comes after the text is set and the view is active, because PlaceAtCell uses the view's
    // height.
    Place();
    Movements().Register({.seconds = 0.4f, .ease = Ease::OutBack, .target = view_, .step = [view = view_](float t) {
        view->SetScale(Lerp(0.9f, 1, t));
    }});
}

void TutorialPopup::Place() {
    if (!view_) return;
    // Starts from Position each time, since the functions below keep x and replace only y. A cell
    // takes precedence; without one, and with no other target or several, the text stays at
    // Position.
    view_->SetAnchoredPosition(Position);
    const std::vector<Ref<Object>> targets = OtherTargets();
    if (cell_)
        PlaceAtCell(targets);
    else if (targets.size() == 1)
        PlaceAtTarget(*targets[0]);
}

void TutorialPopup::StepAside() {
    if (!view_) return;
    std::erase(Targets, view_);  // the step continues without it
    // Must be read before view_ is cleared in the next line.
    const bool isFromScene = IsFromScene();
    const Ref<Object> view = std::exchange(view_, nullptr);
    if (isFromScene) return view->SetActive(false);  // at once, since the next step may use it
    const Ref<Group> group = view->Get<TutorialPopupView>()->canvasGroup;
    // The fading text must not catch touches that are meant for what lies behind it.
    group->SetTakesPointer(false);
    Movements().Register({.seconds = 0.3f, .target = view, .step = [group](float t) { group->SetAlpha(1 - t); }},
                         [view](bool) {
        if (view) Destroy(*view);
    });
}

std::vector<Ref<Object>> TutorialPopup::OtherTargets() const {
    std::vector<Ref<Object>> targets = Targets;
    // Without this the text would be placed relative to itself.
    std::erase(targets, view_);
    return targets;
}

Rect TutorialPopup::AreaOf(const std::vector<Ref<Object>>& targets) const {
    BoundingBox box;
    for (const Ref<Object>& target : targets) {
        const Rect bounds = target->RectangleIn(*parent_);
        box.Add({bounds.x, bounds.y});
        box.Add({bounds.XMax(), bounds.YMax()});
    }
    return box.ToRect();
}

// Keeps the targets beside the cell visible as well. If there is no room for that, the text goes where it covers less.
void TutorialPopup::PlaceAtCell(const std::vector<Ref<Object>>& others) const {
    const Rect area = parent_->Rectangle(), cell = cell_->RectangleIn(*parent_);
    if (!area.Contains(cell.Center())) return log.Error("SetPosition. Parent is not contains focus rect");
    const Rect targets = others.empty() ? cell : AreaOf(others);
    const float height = view_->Size().y, above = targets.YMax() + above_, below = targets.y - below_ - height;
    // With an area from 0 to 1000, targets from 700 to 800, distances of 20 and 30 and a height of
    // 300, above is 820 and would end at 1120. There is more room below, so the bottom edge is at
    // 700 - 30 - 300 = 370 and the middle at 520. With a height of 800, below would be -130 and is
    // raised to 0, so the text covers the targets but stays in the area.
    const bool isAbove = above + height <= area.YMax() || area.YMax() - targets.YMax() > targets.y - area.y;
    const float bottom = isAbove ? std::min(above, area.YMax() - height) : std::max(below, area.y);
    view_->SetLocalPosition({view_->LocalPosition().x, bottom + height / 2});
}

// The target only determines the vertical position.
void TutorialPopup::PlaceAtTarget(const Object& target) const {
    const Vector2 centre = parent_->ToLocal(target.ToWorld(target.Rectangle().Center()));
    // Replaces the y set from Position, so the offset is added again here: a target at 120 and an
    // offset of 80 give 200.
    view_->SetLocalPosition({view_->LocalPosition().x, centre.y + Position.y});
}

void TutorialPopup::Describe() {
    Class<TutorialPopupView> view("Game.TutorialPopupView");
    view.bases<Component>();
    view.parts("canvasGroup", &TutorialPopupView::canvasGroup, "message", &TutorialPopupView::message);
    Class<TutorialPopup> c("Game.TutorialPopup");
    c.bases<IAnimation>();
    c.constructor<Ref<AnimationHandler>, std::shared_ptr<LocaleGroup>>();
    c.field("Parent", &TutorialPopup::Parent);
    c.field("Position", &TutorialPopup::Position);
    c.field("MessageId", &TutorialPopup::MessageId);
    c.field("SetupCellSettingsLuaFuncName", &TutorialPopup::SetupCellSettingsLuaFuncName);
    c.method("SetupCellSettings", &TutorialPopup::SetupCellSettings);
}

}  // namespace Game
