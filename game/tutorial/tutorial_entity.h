// A tutorial step as the tutorial's script creates it: what is shown and, for some kinds, what ends it.
#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/tutorial/tutorial_animation.h"
#include "platform/ui/controls.h"

namespace Game {

class ITutorial;

class TutorialEntityBase : public Owner {
  public:
    using Parts = std::vector<std::shared_ptr<IAnimation>>;
    TutorialEntityBase(std::string name, Parts parts) : name_(std::move(name)), parts_(std::move(parts)) {}

    const std::string& Name() const { return name_; }
    const Parts& Animations() const { return parts_; }
    virtual bool Valid() const { return !parts_.empty(); }
    virtual void Show();
    virtual void Hide();
    void StepAside();
    void Place();  // called when the screen size has changed

    virtual bool IsMessageOnly() const { return false; }  // the next touch ends it
    bool ContainsTarget(const Object& object) const;      // whether the object is a target, or a part of one
    bool HasLostTarget() const;                           // whether a target was destroyed or hidden, or none is left
    static void Describe();

  private:
    std::string name_;
    Parts parts_;
};

// A step on the merge board, whose script ends it.
class TutorialEntityMergeGame final : public TutorialEntityBase {
  public:
    using TutorialEntityBase::TutorialEntityBase;
};
// A step that only shows a text.
class TutorialEntityPopup final : public TutorialEntityBase {
  public:
    using TutorialEntityBase::TutorialEntityBase;
    bool IsMessageOnly() const override { return true; }
};

// Ends when the player clicks the first button in one of the targets.
class TutorialEntityButton final : public TutorialEntityBase {
  public:
    TutorialEntityButton(std::string name, Parts parts, const std::shared_ptr<ITutorial>& tutorial);
    bool Valid() const override { return !buttons_.empty(); }
    void Show() override;
    void Hide() override;

  private:
    void OnClick();

    std::weak_ptr<ITutorial> tutorial_;
    std::vector<Ref<Button>> buttons_;
};

// Calls a function of the scene's script with true when the step begins, and with false when it ends.
class TutorialEntityAction final : public TutorialEntityBase {
  public:
    TutorialEntityAction(std::string name, std::string scene, std::string action, Parts parts)
        : TutorialEntityBase(std::move(name), std::move(parts)), scene_(std::move(scene)), action_(std::move(action)) {}
    bool Valid() const override { return !scene_.empty() && !action_.empty(); }
    void Show() override;
    void Hide() override;

  private:
    void CallScene(bool isShown) const;
    std::string scene_, action_;
};

}  // namespace Game
