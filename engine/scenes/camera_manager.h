// The cameras of scenes by their objects' names, and the active one, through which fingers meet what lies in scenes.
// Without a camera, scenes lie on the screen like windows, and their places are those of the canvases.
#pragma once
#include "platform/ui/camera.h"

namespace DeduzUrazod {

class CameraManager final : public Component {
  public:
    static void SetActiveCamera(const std::string& name);
    static void SetMainCameraAsActive();
    static void SetNoCameraAsActive();  // fingers meet what lies on the screen itself
    static Ref<Camera> MainCamera();    // the first one
    static Ref<Camera> ActiveCamera();  // none while a scene on the screen is the current one
    static Ref<Camera> GetCamera(const std::string& name);
    static Ref<Camera> GetCameraForLayer(int layer);
    // The lowest layer that it sees; -1 when it sees none.
    static int GetCameraLayer(const Camera& camera);

    // Half of the height that it shows.
    static void SetOrthographicSize(Camera& camera, float size);
    static void SetViewportRect(Camera& camera, const Rect& viewport);  // shares of the screen
    static void AdjustCameras(const Camera& source, Camera& target);    // so that both show the same
    static void SetCameraFlip(Camera& camera, bool horizontally, bool vertically);
    static Vector2 GetCameraFlip(const Camera& camera);  // 1 or -1

    // Pixels of the screen and places in the world of the active camera, or of another one.
    static Vector2 ScreenToWorldPoint(Vector2 pixel, const Camera* camera = nullptr);
    static Vector2 WorldToScreenPoint(Vector2 place, const Camera* camera = nullptr);
    // The point in the target's world that is seen where the source shows this one.
    static Vector2 TransformPosition(const Camera& source, const Camera& target, Vector2 place);
    static Rect GetCameraWorldRect(const Camera& camera);
    // The nearest whole place from which a view of this half size stays inside the scene.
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

// Beside a canvas: puts it where a camera sees it, in the layer with this name.
class CanvasCameraSetup final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    bool forceScreenSpace_ = false;  // it stays on the screen
    std::string cameraName_;         // none: the main one
    std::string sortingLayer_;       // none: its own
};

}  // namespace DeduzUrazod
