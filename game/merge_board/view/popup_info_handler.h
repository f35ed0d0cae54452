// Short messages above everything else: why something isn't possible now, what opens a part of the board, and that the
// energy boost was switched.
//
//     const auto popups = Container::Get<UI::IPopupInfoHandler>();
//     popups->ShowCellPopup("The board is full", cell.Host());
#pragma once
#include <optional>
#include <string>

#include "engine/scenes/animation_handler.h"
#include "platform/ui/text.h"

namespace Game::UI {

// One message; scripts can change it while it is visible.
class PopupMessage final : public Component {
  public:
    void Setup(const std::string& text);  // also shows it
    void SetVisible(bool isVisible);
    void Hide() { SetVisible(false); }
    float Alpha() const;
    void SetAlpha(float alpha);
    float DefaultAlpha() const { return defaultAlpha_; }  // that of the template
    static void Describe();

  protected:
    void OnCreated() override { defaultAlpha_ = Alpha(); }

  private:
    Ref<Text> message_;  // null if the template has a text of its own
    float defaultAlpha_ = 1;
};

class IPopupInfoHandler {
  public:
    using Completion = Action<bool>;  // true: it was cancelled
    using AnimationHandler = AnimationHandler;

    virtual ~IPopupInfoHandler() = default;
    // Each message belongs to `handler`, which can cancel it. Without one, it ends when the player leaves the screen.

    // Grows above the upper edge of `target`, stays for a second and shrinks.
    virtual Ref<PopupMessage> ShowBlockerPopup(const std::string& text, const Object& target, float topYOffset,
                                               const Completion& onFinish = {}, Ref<AnimationHandler> handler = {}) = 0;
    // Rises from the centre of `target`, stays for a second and fades.
    virtual Ref<PopupMessage> ShowCellPopup(const std::string& text, const Object& target,
                                            std::optional<Vector2> moveVector = {}, const Completion& onFinish = {},
                                            Ref<AnimationHandler> handler = {}) = 0;
    virtual void ShowEnergyBoostPopup(bool isOn, const Completion& onFinish = {},
                                      Ref<AnimationHandler> handler = {}) = 0;
    virtual void ReturnPopup(PopupMessage& popup) = 0;  // ends it early
};

class PopupInfoHandler final : public Component, public IPopupInfoHandler {
  public:
    Ref<PopupMessage> ShowBlockerPopup(const std::string& text, const Object& target, float topYOffset,
                                       const Completion& onFinish, Ref<AnimationHandler> handler) override;
    Ref<PopupMessage> ShowCellPopup(const std::string& text, const Object& target, std::optional<Vector2> moveVector,
                                    const Completion& onFinish, Ref<AnimationHandler> handler) override;
    void ShowEnergyBoostPopup(bool isOn, const Completion& onFinish, Ref<AnimationHandler> handler) override;
    void ReturnPopup(PopupMessage& popup) override;
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    // Places a new message at a point of the target's rectangle.
    PopupMessage& Create(const PopupMessage& prefab, const std::string& text, const Object& target, Vector2 point);
    // Returns the nearest position at which the whole message is within the screen.
    Vector2 Within(const PopupMessage& popup, Vector2 position) const;
    void Play(PopupMessage& popup, Tween tween, const Completion& onFinish, const Ref<AnimationHandler>& handler);

    Ref<PopupMessage> popupMessagePrefab_, popupTextMessagePrefab_;  // for blockers, and for cells
    Ref<PopupMessage> energyBoostOnPrefab_, energyBoostOffPrefab_;
    Ref<PopupMessage> energyBoost_;  // the visible one
};

}  // namespace Game::UI
