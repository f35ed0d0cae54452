// Finds the cameras of scenes by the names of their objects, and holds the active camera, which converts touches to
// positions in the scene. Without an active camera, scenes lie on the screen like windows and use canvas coordinates.
#pragma once
#include <string>
#include <vector>

#include "platform/ui/camera.h"

namespace DeduzUrazod {

class CameraManager final : public Component {
  public:
    static void SetActiveCamera(const std::string& name);
    static void SetMainCameraAsActive();
    static void SetNoCameraAsActive();  // touches use canvas coordinates
    static Ref<Camera> MainCamera();    // the first in the list
    static Ref<Camera> ActiveCamera();  // null while the current scene lies on the screen
    static Ref<Camera> GetCamera(const std::string& name);
    static Ref<Camera> GetCameraForLayer(int layer);
    // Returns the lowest layer that the camera sees; -1 if it sees none.
    static int GetCameraLayer(const Camera& camera);

    // `size` is half the visible height.
    static void SetOrthographicSize(Camera& camera, float size);
    static void SetViewportRect(Camera& camera, const Rect& viewport);  // in fractions of the screen
    static void AdjustCameras(const Camera& source, Camera& target);    // gives `target` the same view
    static void SetCameraFlip(Camera& camera, bool horizontally, bool vertically);
    static Vector2 GetCameraFlip(const Camera& camera);  // 1 or -1 for each axis

    // Convert between pixels of the screen and world positions, as seen by `camera` or by the active one if null.
    static Vector2 ScreenToWorldPoint(Vector2 pixel, const Camera* camera = nullptr);
    static Vector2 WorldToScreenPoint(Vector2 point, const Camera* camera = nullptr);
    // Returns the point in the target's world that appears on the screen where `source` shows `point`.
    static Vector2 TransformPosition(const Camera& source, const Camera& target, Vector2 point);
    static Rect GetCameraWorldRect(const Camera& camera);
    // Returns the closest position, in whole units, from which a view of this half size stays inside the scene.
    static Vector2 ValidateCameraPosition(Vector2 position, Vector2 halfSize, const Rect& scene);
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    static void Update();

    std::vector<Ref<Camera>> cameras_;
    Ref<Camera> active_;
    float lastScale_ = 0;
};

// Added to a canvas: places it in the scene, where the camera sees it, and in the named sorting layer.
class CanvasCameraSetup final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    bool forceScreenSpace_ = false;  // keeps the canvas on the screen
    std::string cameraName_;         // empty: the main camera
    std::string sortingLayer_;       // empty: unchanged
};

}  // namespace DeduzUrazod
