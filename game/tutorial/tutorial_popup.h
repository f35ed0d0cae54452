#pragma once
#include "game/tutorial/tutorial_animation.h"
#include "platform/ui/canvas.h"
#include "platform/ui/text.h"

namespace Game {

class TutorialPopupView final : public Component {
  public:
    Ref<Group> canvasGroup;
    Ref<Text> message;
    static void Describe();
};

// What a guest says, beside a cell of the board or at a place of the scene.
class TutorialPopup final : public IAnimation {
  public:
    TutorialPopup(Ref<DeduzUrazod::AnimationHandler> handler, std::shared_ptr<DeduzUrazod::LocaleGroup> texts)
        : IAnimation(std::move(handler)), texts_(std::move(texts)) {}

    std::string Parent;  // the path of what it stands in
    Vector2 Position;    // beside the middle of that; with a target, its height counts from there
    std::string MessageId;
    std::string SetupCellSettingsLuaFuncName;  // like ApplySettingsLuaFuncName, for who calls SetupCellSettings
    // It stands so far above the cell or, where there is no room, below it.
    void SetupCellSettings(const Component& cell, float topOffset, float bottomOffset);

    bool ApplySettings() override;
    void Start() override;
    void Place() override;
    void StepAside() override { Fade(std::exchange(view_, nullptr), 0); }
    void Leave() override { StepAside(); }
    static void Describe();

  private:
    void PlaceAtCell() const;
    void PlaceAtTarget() const;

    std::shared_ptr<DeduzUrazod::LocaleGroup> texts_;
    Ref<Object> parent_, cell_, view_;
    float above_ = 0, below_ = 0;
};

}  // namespace Game
