// Canvases, the graphics on them, and groups that fade or switch off what is below them.
//
// A canvas is at least 768 x 1536 units, expanded to the shape of the screen, and so many are free of notches and bars
// in its middle. All canvases lie over each other in the
// world: one world unit is one canvas unit, (0, 0) is the middle of the screen. Between canvases the sorting order
// decides what is in front, within one the order of the children, later ones over earlier ones and children over their
// parent. Only canvases that are in a scene have their own place, and are seen through its cameras (camera.h).
#pragma once
#include "platform/base/event.h"
#include "platform/base/math.h"
#include "platform/ui/visual.h"

class Screen {
  public:
    static constexpr Vector2 reference{768, 1536};

    Vector2 Pixels() const { return pixels_; }
    void SetPixels(Vector2 size);  // canvases follow at once
    Event<> OnResized;             // they have: the phone was turned or unfolded
    // What no notch or bar of the phone covers, in shares of the screen from the lower left.
    void SetSafeArea(Rect safe);
    Vector2 CanvasSize() const { return pixels_ / Scale(); }
    float Scale() const {  // pixels per unit
        return std::min(pixels_.x * free_.x / reference.x, pixels_.y * free_.y / reference.y);
    }
    Vector2 ToWorld(Vector2 pixel) const { return (pixel - pixels_ / 2) / Scale(); }
    Vector2 ToPixels(Vector2 world) const { return world * Scale() + pixels_ / 2; }

    // A colour over everything that the game shows; the phone's dialogs lie above it.
    const std::optional<Color>& Cover() const { return cover_; }
    void SetCover(std::optional<Color> color);

  private:
    void Refit();

    Vector2 pixels_ = reference;
    Vector2 free_{1, 1};  // share of it about its middle
    std::optional<Color> cover_;
};
Screen& TheScreen();

// The root of what is drawn. One below another canvas is drawn there in its turn, unless it is sorted on its own.
class Canvas final : public Visual {
  public:
    int SortingLayer() const { return layer_; }
    int SortingOrder() const { return order_; }
    void SetSorting(int layer, int order);  // from now on on its own
    bool IsSorted() const { return isRoot_ || sorted_; }
    // From now on it keeps the place and size that it is given. For one that lies below no other canvas.
    void PutInScene();
    bool IsInScene() const;  // it, or the canvas at its root
    static Canvas* RootAbove(const Object& object);
    void Prepare(Painter& painter) override;
    void Reach(PointerSearch& search) const override;
    static void Describe();

  protected:
    void OnCreated() override { FitToScreen(); }
    void OnEnabled() override;
    void OnDisabled() override;

  private:
    friend class Screen;
    void FitToScreen();

    int layer_ = 0, order_ = 0;
    bool sorted_ = false;
    bool inScene_ = false;
    bool isRoot_ = true;
};

struct View {
    const Canvas* canvas;
    const Camera* camera;  // none: it lies on the screen
};
// The views of the canvases, from the back to the front; of scenes only through one camera if it is named, even
// if that is switched off. Good until the next call.
const std::vector<View>& Views(const Camera* only = nullptr);

// Fades everything below it, and can keep the pointer away from it.
class Group final : public Visual {
  public:
    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha);
    bool TakesPointer() const { return taps_; }  // else rays go through to what lies behind
    void SetTakesPointer(bool takes) { taps_ = takes; }
    bool IsUsable() const { return usable_; }  // else buttons and the like are grey
    void SetUsable(bool usable);
    bool IgnoresParents() const { return ignoresParents_; }
    void SetIgnoresParents(bool ignores) { ignoresParents_ = ignores; }
    void Prepare(Painter& painter) override;
    void Reach(PointerSearch& search) const override;
    static void Describe();

  private:
    float alpha_ = 1;
    bool taps_ = true, usable_ = true, ignoresParents_ = false;
};
// Whether no group above says otherwise, up to the first that ignores its parents.
bool TakesPointer(const Object& object);
bool IsUsable(const Object& object);

// All that take the pointer at this point of the world, topmost first.
std::vector<Object*> FindHits(Vector2 world);
