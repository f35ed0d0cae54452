#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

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

// A guest's message, beside a cell of the board or at a fixed position in the scene.
class TutorialPopup final : public IAnimation {
  public:
    TutorialPopup(Ref<AnimationHandler> handler, std::shared_ptr<LocaleGroup> texts)
        : IAnimation(std::move(handler)), texts_(std::move(texts)) {}
    ~TutorialPopup() override;

    std::string Parent;  // path of the parent; if it is empty, the step only has the targets that a script adds
    Vector2 Position;    // from the middle of the parent; y from that of the target, if there is exactly one
    std::string MessageId;
    std::string SetupCellSettingsLuaFuncName;  // like ApplySettingsLuaFuncName; its function calls SetupCellSettings
    // Places the message above the cell or, if there is no room, below it. The offsets are the distances from the cell.
    void SetupCellSettings(const Component& cell, float topOffset, float bottomOffset);

    bool ApplySettings() override;
    void Start() override;
    void Place() override;
    void StepAside() override;
    void Leave() override { StepAside(); }
    static void Describe();

  private:
    void RemoveUnused();
    bool AddText();
    bool IsFromScene() const;
    std::vector<Ref<Object>> OtherTargets() const;
    Rect AreaOf(const std::vector<Ref<Object>>& targets) const;  // bounding box, in the coordinates of the parent
    void PlaceAtCell(const std::vector<Ref<Object>>& others) const;
    void PlaceAtTarget(const Object& target) const;

    std::shared_ptr<LocaleGroup> texts_;
    Ref<Object> parent_, cell_, view_;
    float above_ = 0, below_ = 0;
};

}  // namespace Game
