// Things in a scene that its script finds by name, shows, hides, moves and turns. What is hidden or disabled by Hide()
// and Disable() stays so in all sessions.
#pragma once
#include "engine/effects/shader_effects.h"
#include "engine/scenes/items/sorting_order.h"
#include "engine/scenes/scene_base.h"
#include "platform/ui/image.h"

namespace DeduzUrazod {

enum class SceneItemType {
    Custom = 0,
    Rect = 1,
    ColorRect = 2,
    Mask = 3,
    Sprite = 4,
    Animation = 5,
    Text = 6,
    Button = 7,
    Video = 8,
    ParticleSystem = 9
};

class SceneItemAbstract : public Component, public IComponentInitOrder, public IRequireSceneInstance {
  public:
    virtual SceneItemType Type() const = 0;
    int ItemId() const { return Host().Id(); }  // also of its polygon
    const std::string& Name() const { return Host().Name(); }
    bool NameEquals(std::string_view name) const;  // whatever the letters' case

    // --- Kept in all sessions
    void Show() { KeepVisible(true); }
    void Hide() { KeepVisible(false); }
    void Enable() { KeepDisabled(false); }
    void Disable() { KeepDisabled(true); }
    // --- Only for now
    bool IsShown() const { return Host().IsActiveInHierarchy(); }
    void SetShown(bool isShown) { Host().SetActive(isShown); }
    bool Disabled() const { return isDisabled_ || !IsShown(); }  // fingers pass through
    void SetDisabled(bool isDisabled) { isDisabled_ = isDisabled; }

    // --- Place. Turning moves the object, but not its Position.
    Vector2 Position() const { return Host().WorldPosition() - shift_; }
    void SetPosition(Vector2 position);
    Vector2 LocalPosition() const;  // the same in its parent
    void SetLocalPosition(Vector2 position);
    Vector2 CenterPosition() const { return Host().ToWorld(Area().Center()); }
    void SetCenterPosition(Vector2 center) { SetPosition(Position() + center - CenterPosition()); }
    Vector2 Scale() const { return Host().Scale(); }
    void SetScale(Vector2 scale) { Host().SetScale(scale); }
    Vector2 NativeSize() const { return Area().Size(); }
    Vector2 Size() const { return NativeSize() * Scale(); }
    float Angle() const { return angle_; }
    Vector2 RotCenter() const { return turnedAbout_; }  // the place of the world about which it was turned
    void SetAngle(Vector2 center, float degrees);       // about a place of the world
    void SetAngleSelf(Vector2 center, float degrees);   // about a share of its own size, from its lower left corner

    // Where a finger holds it, from its place.
    Vector2 DefaultHotSpot() const { return defaultHotSpot_; }
    Vector2 HotSpot() const { return hotSpot_; }
    void SetHotSpot(Vector2 spot) { hotSpot_ = spot; }
    Vector2 HotSpotWithRotation() const;  // in whole units

    virtual void ResetToDefault();  // as it was in the template, but not whether it is shown
    SortingOrderProvider& Sorting() const;

    InitOrderList Order() const override { return InitOrderList::SceneItems; }
    void OrderedInit() override;
    void SetSceneInstance(SceneBase& scene) override { scene_ = &scene; }
    static void Describe();

  protected:
    virtual Rect Area() const { return Host().Rectangle(); }  // that it covers, in its own space
    virtual void PlaceChanged();

    Ref<SceneBase> scene_;

  private:
    void KeepVisible(bool isVisible);
    void KeepDisabled(bool isDisabled);

    Vector2 defaultPosition_, defaultScale_;
    float defaultTurn_ = 0;
    float angle_ = 0;
    Vector2 turnedAbout_;
    Vector2 shift_;  // by which turning has moved it
    Vector2 defaultHotSpot_, hotSpot_;
    std::shared_ptr<const ShaderEffectsState> defaultEffects_;
    bool isDisabled_ = false;
};

// Something that is seen: it has a colour.
class ColoredSceneItem : public SceneItemAbstract {
  public:
    Color GetColor() const;
    void SetColor(Color color);
    float Alpha() const { return GetColor().a; }
    void SetAlpha(float alpha);
    void OrderedInit() override;
    void ResetToDefault() override;
    static void Describe();

  private:
    Graphic* Shown() const { return Host().Get<Graphic>(); }
    Color defaultColor_;
};

// Only takes touches.
class SceneItemRect final : public SceneItemAbstract {
  public:
    SceneItemType Type() const override { return SceneItemType::Rect; }
};
class SceneItemMask final : public SceneItemAbstract {
  public:
    SceneItemType Type() const override { return SceneItemType::Mask; }
};
class SceneItemColorRect final : public ColoredSceneItem {
  public:
    SceneItemType Type() const override { return SceneItemType::ColorRect; }
};
class SceneItemSprite : public ColoredSceneItem {
  public:
    SceneItemType Type() const override { return SceneItemType::Sprite; }
    std::string Sprite() const;
    void SetSprite(const std::string& name);
    ShaderEffects& Effects() const { return EffectsOf<ShaderEffects>(*this); }
    float HighlightIntensity() const;  // so many times as bright; 0: as it is
    void SetHighlightIntensity(float intensity);
    static void Describe();
};

// Covers what the active camera shows whenever it is switched on.
class SceneSizeFitter final : public Component {
  protected:
    void OnEnabled() override;
};

}  // namespace DeduzUrazod
