// Objects in a scene that its script finds by name, shows, hides, moves and rotates. The effects of Show(), Hide(),
// Enable() and Disable() are persisted.
#pragma once
#include <memory>
#include <string>
#include <string_view>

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

class SceneItemAbstract;

// What scripts see as an item: the item itself, or a record about it.
class ISceneItem {
  public:
    virtual ~ISceneItem() = default;
    virtual SceneItemAbstract& Item() = 0;
    static void Describe();
};

class SceneItemAbstract : public Component,
                          public ISceneItem,
                          public IComponentInitOrder,
                          public IRequireSceneInstance {
  public:
    SceneItemAbstract& Item() final { return *this; }
    virtual SceneItemType Type() const = 0;
    int ItemId() const { return Host().Id(); }  // also the id of its polygon
    const std::string& Name() const { return Host().Name(); }
    bool NameEquals(std::string_view name) const;  // ignores case

    // --- Persisted state
    void Show() { StoreVisible(true); }
    void Hide() { StoreVisible(false); }
    void Enable() { StoreDisabled(false); }
    void Disable() { StoreDisabled(true); }
    // --- Temporary state
    bool IsShown() const { return Host().IsActiveInHierarchy(); }
    void SetShown(bool isShown) { Host().SetActive(isShown); }
    bool Disabled() const { return isDisabled_ || !IsShown(); }  // ignores touches
    void SetDisabled(bool isDisabled) { isDisabled_ = isDisabled; }

    // --- Position, scale and rotation. Rotating moves the object, but doesn't change Position().
    Vector2 Position() const { return Host().WorldPosition() - shift_; }
    void SetPosition(Vector2 position);
    Vector2 LocalPosition() const;  // relative to the parent
    void SetLocalPosition(Vector2 position);
    Vector2 CenterPosition() const { return Host().ToWorld(Area().Center()); }
    void SetCenterPosition(Vector2 center) { SetPosition(Position() + center - CenterPosition()); }
    Vector2 Scale() const { return Host().Scale(); }
    void SetScale(Vector2 scale) { Host().SetScale(scale); }
    Vector2 NativeSize() const { return Area().Size(); }
    Vector2 Size() const { return NativeSize() * Scale(); }
    float Angle() const { return angle_; }
    Vector2 RotCenter() const { return rotationCenter_; }  // the world position about which it was rotated
    void SetAngle(Vector2 center, float degrees);          // `center` is a world position
    void SetAngleSelf(Vector2 center, float degrees);      // `center` is a fraction of the size, from the lower left

    // The point at which a finger holds the item, relative to its position.
    Vector2 DefaultHotSpot() const { return defaultHotSpot_; }
    Vector2 HotSpot() const { return hotSpot_; }
    void SetHotSpot(Vector2 spot) { hotSpot_ = spot; }
    Vector2 HotSpotWithRotation() const;  // in whole units

    virtual void ResetToDefault();  // restores the state of the template, except for visibility
    SortingOrderProvider& Sorting() const;

    InitOrderList Order() const override { return InitOrderList::SceneItems; }
    void OrderedInit() override;
    void SetSceneInstance(SceneBase& scene) override { scene_ = &scene; }
    static void Describe();

  protected:
    virtual Rect Area() const { return Host().Rectangle(); }  // the covered area, in local units
    virtual void PositionChanged();

    Ref<SceneBase> scene_;

  private:
    void StoreVisible(bool isVisible);
    void StoreDisabled(bool isDisabled);

    Vector2 defaultPosition_, defaultScale_;
    float defaultTurn_ = 0;
    float angle_ = 0;
    Vector2 rotationCenter_;
    Vector2 shift_;  // offset that results from rotating
    Vector2 defaultHotSpot_, hotSpot_;
    std::shared_ptr<const ShaderEffectsState> defaultEffects_;
    bool isDisabled_ = false;
};

// An item with a graphic, and thus a colour.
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

// Invisible: only receives touches.
class SceneItemRect final : public SceneItemAbstract {
  public:
    SceneItemType Type() const override { return SceneItemType::Rect; }
};
class SceneItemMask final : public SceneItemAbstract {
  public:
    SceneItemType Type() const override { return SceneItemType::Mask; }

  protected:
    Rect Area() const override;  // of its polygon
};
class SceneItemColorRect final : public ColoredSceneItem {
  public:
    SceneItemType Type() const override { return SceneItemType::ColorRect; }
};
class SceneItemSprite : public ColoredSceneItem {
  public:
    SceneItemType Type() const override { return SceneItemType::Sprite; }
    std::string Sprite() const;               // without its group
    void SetSprite(const std::string& name);  // in the same group, or "group:name"
    ShaderEffects& Effects() const { return EffectsOf<ShaderEffects>(*this); }
    float HighlightIntensity() const;  // brightness factor; 0 removes the effect
    void SetHighlightIntensity(float intensity);
    static void Describe();
};

// When enabled, fits the item to the area that the active camera shows, or to the screen if there is none.
class SceneSizeFitter final : public Component {
  protected:
    void OnEnabled() override;
};

}  // namespace DeduzUrazod
