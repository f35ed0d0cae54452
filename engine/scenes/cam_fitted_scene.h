// A scene shown by a camera: computes how much of it is visible, pans with one finger and zooms with two. For scenes
// that lie on the screen itself, this class does nothing.
#pragma once
#include <map>

#include "engine/scenes/scene_base.h"
#include "platform/ui/camera.h"

namespace DeduzUrazod {

class CamFittedScene : public SceneBase {
  public:
    struct SceneCameraParam {
        bool ofp = false;  // use this focus point instead of the scene's own
        Vector2 focusPoint;
    };

    virtual Vector2 Size() const;  // in world units; the lower left corner is (0, 0)
    // Returns the size for which the scene's pictures were made, or that of a small screen if it has none.
    static Vector2 GetDefaultSize(const std::string& sceneName);
    virtual float CameraMaxSize() const;  // half the visible height when zoomed out completely
    // Returns the greatest camera height at which a view of this aspect ratio stays inside the scene.
    static float GetOptimalCamHeight(Vector2 sceneSize, float aspectRatio);

    // A scene whose root is a canvas lies on the screen, like a window. A scene shown by a camera has its canvases
    // below its root: one in the scene, and others for whatever stays fixed on the screen.
    static bool LiesOnScreen(const SceneBase& scene);
    // Returns the camera that shows the layer of the scene's root; null for a scene on the screen.
    Ref<Camera> SceneCamera() const;
    // The zoom factor; at 1 the whole height of the scene is visible.
    float Scale() const;
    void SetScale(float scale);
    const Rect& VisibleRect() const { return visible_; }  // the area in which the player may pan
    void SetVisibleRect(const Rect& area) { visible_ = area; }

    void SetupCamera() override;
    Vector2 CalcCameraPosition(const Camera& camera, Vector2 sceneSize) const;
    Vector2 GetFocusPoint() const;  // relative to the middle of the scene
    static void Describe();

  protected:
    virtual float ScaleMax() const;                          // zooming is disabled at 1 or less
    virtual bool CutByVisibleArea() const { return false; }  // limits panning to the area that is visible at first
    virtual bool IsSceneDragEnabled() const { return true; }
    virtual void OnSceneDrag(Vector2 pixels);
    virtual void OnSceneScale(Vector2 center, float pixels);
    void OnActivate() override;
    void OnLateUpdate() override;

  private:
    std::map<float, SceneCameraParam> cameraParams_;  // by aspect ratio (width / height), two decimals
    bool overrideDefaultSize_ = false;
    int cameraHeight_ = 0;
    Vector2 focusPoint_;
    float maxSceneScale_ = 0;
    float aspectRatio_ = 0;  // of the screen when the camera was last set up
    Rect visible_;
};

}  // namespace DeduzUrazod
