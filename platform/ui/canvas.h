// Canvases, the screen that they fill, and groups that fade or disable everything below them.
//
// A canvas is at least 768 x 1536 units, and extended to the shape of the screen; that many units in its middle are
// free of notches and system bars. All canvases lie over each other in the world: one world unit is one canvas unit,
// and (0, 0) is the middle of the screen. Canvases are drawn by their sorting order. Within one, later children are
// drawn over earlier ones, and children over their parent. Only canvases in a scene have a place of their own, and are
// seen through its cameras (camera.h).
#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "platform/base/event.h"
#include "platform/base/math.h"
#include "platform/ui/visual.h"

namespace pond {

class Screen {
  public:
    static constexpr Vector2 reference{768, 1536};

    Vector2 Pixels() const { return pixels_; }
    void SetPixels(Vector2 size);  // also resizes the canvases
    Event<> OnResized;             // raised after that: the device was rotated or unfolded
    // The area that no notch or system bar covers, in fractions of the screen from the lower left.
    void SetSafeArea(Rect safe);
    Vector2 CanvasSize() const { return pixels_ / Scale(); }
    float Scale() const {  // pixels per unit
        return std::min(pixels_.x * free_.x / reference.x, pixels_.y * free_.y / reference.y);
    }
    Vector2 ToWorld(Vector2 pixel) const { return (pixel - pixels_ / 2) / Scale(); }
    Vector2 ToPixels(Vector2 world) const { return world * Scale() + pixels_ / 2; }

    // A colour over everything that the game shows. Only system dialogs are drawn above it.
    const std::optional<Color>& Cover() const { return cover_; }
    void SetCover(std::optional<Color> color);

  private:
    void Refit();

    Vector2 pixels_ = reference;
    Vector2 free_{1, 1};  // fraction around the middle that is free of notches and bars
    std::optional<Color> cover_;
};
Screen& TheScreen();

// The root of what is drawn. A canvas below another one is drawn as part of it, unless it has a sorting of its own.
class Canvas final : public Visual {
  public:
    // The layer of canvases without a sorting of their own, such as screens. Windows are in layer 0.
    static constexpr int UnsortedLayer = -2;
    int SortingLayer() const { return sorted_ ? layer_ : UnsortedLayer; }
    int SortingOrder() const { return order_; }
    // Layers below 0 belong to a screen. Of several screens, such as a close-up above another one, the one that was shown
    // last has the greatest number and is on top.
    int ScreenNumber() const;
    void SetSorting(int layer, int order);  // sorts it separately from now on
    bool IsSorted() const { return isRoot_ || sorted_; }
    // Moves the canvas into the scene, where it keeps the place and size that it is given. Only for root canvases.
    void PutInScene();
    bool IsInScene() const;  // this canvas, or the one at its root
    // If not, taps go through it to what lies behind.
    void SetTakesPointer(bool takes) { takesPointer_ = takes; }
    static Canvas* RootAbove(const Object& object);
    void Prepare(Painter& painter) override;
    void HitTest(PointerSearch& search) const override;
    static void Describe();

  protected:
    void OnCreated() override { FitToScreen(); }
    void OnEnabled() override;
    void OnDisabled() override;

  private:
    friend class Screen;
    void FitToScreen();

    int layer_ = 0, order_ = 0;
    int shown_ = 0;  // increases with each screen that is shown
    bool sorted_ = false;
    bool inScene_ = false;
    bool isRoot_ = true;
    bool takesPointer_ = true;
};

struct View {
    const Canvas* canvas;
    const Camera* camera;  // null if it is on the screen
};
// Returns the views of all canvases, from back to front. With `only`, scenes are seen through that camera alone, even
// if it is switched off. Valid until the next call.
const std::vector<View>& Views(const Camera* only = nullptr);

// Fades everything below it, and can hide it from the pointer.
class Group final : public Visual {
  public:
    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha);
    bool TakesPointer() const { return taps_; }  // if not, taps go through to what lies behind
    void SetTakesPointer(bool takes) { taps_ = takes; }
    bool IsUsable() const { return usable_; }  // if not, buttons and other controls are disabled
    void SetUsable(bool usable);
    bool IgnoresParents() const { return ignoresParents_; }
    void SetIgnoresParents(bool ignores) { ignoresParents_ = ignores; }
    void Prepare(Painter& painter) override;
    void HitTest(PointerSearch& search) const override;
    static void Describe();

  private:
    float alpha_ = 1;
    bool taps_ = true, usable_ = true, ignoresParents_ = false;
};
// Whether all groups above the object agree, up to the first one that ignores its parents.
bool TakesPointer(const Object& object);
bool IsUsable(const Object& object);

// Returns the objects that take the pointer at a point of the world, topmost first.
std::vector<Object*> FindHits(Vector2 world);

}  // namespace pond
