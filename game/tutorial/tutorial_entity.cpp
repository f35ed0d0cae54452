/*
 * Runs the steps of a tutorial, each a named list of animation parts. Showing, hiding, placing and
 * stepping aside are passed on to the parts in list order, while the tests for targets read the
 * Targets that the parts have filled. Two kinds add something: one listens to buttons found inside
 * the targets and asks the tutorial to hide on a click, the other calls a function of a scene's
 * script after its parts have started or left. ApplySettings must have run on the parts before a
 * button step is constructed, since the constructor reads their targets.
 */
#include "game/tutorial/tutorial_entity.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_manager.h"
#include "game/tutorial/tutorial.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/controls.h"

namespace Game {

void TutorialEntityBase::Show() {
    for (const auto& part : parts_) part->Start();
}

void TutorialEntityBase::Hide() {
    for (const auto& part : parts_) part->Leave();
}

void TutorialEntityBase::StepAside() {
    for (const auto& part : parts_) part->StepAside();
}

void TutorialEntityBase::Place() {
    for (const auto& part : parts_) part->Place();
}

bool TutorialEntityBase::ContainsTarget(const Object& object) const {
    return std::ranges::any_of(parts_, [&](const auto& part) {
        return std::ranges::any_of(part->Targets,
                                   [&](const auto& target) { return target && object.IsWithin(*target); });
    });
}

bool TutorialEntityBase::HasLostTarget() const {
    if (parts_.empty()) return false;  // a TutorialEntityAction may only call a function
    const auto isLost = [](const auto& target) { return !target || !target->IsActiveInHierarchy(); };
    // One lost target is enough, even if the other parts still have theirs. The second test covers
    // steps whose target lists are all empty, such as a lone text that has stepped aside and so
    // removed itself. With a hand beside that text, the hand's targets keep the step going.
    return std::ranges::any_of(parts_, [&](const auto& part) { return std::ranges::any_of(part->Targets, isLost); }) ||
           std::ranges::all_of(parts_, [](const auto& part) { return part->Targets.empty(); });
}

// --- Ended by a button

TutorialEntityButton::TutorialEntityButton(std::string name, Parts parts, const std::shared_ptr<ITutorial>& tutorial)
    : TutorialEntityBase(std::move(name), std::move(parts)), tutorial_(tutorial) {
    // The buttons are collected once, here. A target that is added to a part later isn't searched.
    for (const auto& part : Animations()) {
        for (const auto& target : part->Targets) {
            if (!target) continue;
            // Texts are hidden until the step begins.
            auto* button = target->GetInChildren<Button>(target->IsActive() ? Search::ActiveOnly : Search::All);
            // Two parts may point at the same button, as a hand and a text do. It must be listed
            // once, since Show subscribes once per entry.
            if (button && std::ranges::find(buttons_, button, &Ref<Button>::Get) == buttons_.end())
                buttons_.emplace_back(button);
        }
    }
    if (buttons_.empty()) LogManager::GetLogger("TutorialEntityButton").Error("Buttons is not found");
}

void TutorialEntityButton::Show() {
    for (const auto& button : buttons_) button->OnClick.Add(*this, &TutorialEntityButton::OnClick);
    TutorialEntityBase::Show();
}

void TutorialEntityButton::Hide() {
    // Unsubscribes before the parts leave, because leaving can remove the text that holds a
    // button. A button may also have been destroyed during the step.
    for (const auto& button : buttons_)
        if (button) button->OnClick.Remove(*this, &TutorialEntityButton::OnClick);
    TutorialEntityBase::Hide();
}

void TutorialEntityButton::OnClick() {
    // The step doesn't hide itself: the tutorial does that. The weak pointer doesn't keep the
    // tutorial alive, and a click after its end does nothing.
    if (const auto tutorial = tutorial_.lock()) tutorial->Hide();
}

// --- With a function of the scene's script

void TutorialEntityAction::Show() {
    TutorialEntityBase::Show();
    CallScene(true);
}

void TutorialEntityAction::Hide() {
    TutorialEntityBase::Hide();
    CallScene(false);
}

void TutorialEntityAction::CallScene(bool isShown) const {
    // The scene is looked up by name at each call, so none is held between Show and Hide. A
    // missing scene, one of another type and a failed function all end in the same log entry, and
    // the step goes on.
    const auto scene = Container::Get<IScenesManager>()->GetSceneObject(scene_);
    auto* location = dynamic_cast<LocationScene*>(scene.Get());
    if (!location || !location->Script().CallFunction(action_, isShown))
        LogError("TutorialEntityAction: [{}] Can't call apply setting lua handler for scene \"{}\"", Name(), scene_);
}

void TutorialEntityBase::Describe() {
    using Parts = TutorialEntityBase::Parts;
    Class<TutorialEntityBase> step("Game.ITutorialEntity");
    step.property("Name", &TutorialEntityBase::Name);
    step.property("Valid", &TutorialEntityBase::Valid);
    step.property("Animations", &TutorialEntityBase::Animations);
    // Show and Hide are virtual, so a call through these entries reaches the override of the
    // derived step.
    step.method("Show", &TutorialEntityBase::Show);
    step.method("Hide", &TutorialEntityBase::Hide);
    step.method("ContainsTarget", &TutorialEntityBase::ContainsTarget);
    Class<TutorialEntityMergeGame> merge("Game.TutorialEntityMergeGame");
    merge.bases<TutorialEntityBase>();
    merge.constructor<std::string, Parts>();
    Class<TutorialEntityPopup> popup("Game.TutorialEntityPopup");
    popup.bases<TutorialEntityBase>();
    popup.constructor<std::string, Parts>();
    Class<TutorialEntityButton> button("Game.TutorialEntityButton");
    button.bases<TutorialEntityBase>();
    button.constructor<std::string, Parts, std::shared_ptr<ITutorial>>();
    Class<TutorialEntityAction> action("Game.TutorialEntityAction");
    action.bases<TutorialEntityBase>();
    action.constructor<std::string, std::string, std::string, Parts>();
}

}  // namespace Game
