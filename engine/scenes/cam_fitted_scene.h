// A scene that a camera shows: how much of it is seen, and how the player moves over it with one finger and zooms with
// two. Scenes that lie on the screen itself need none of this, and nothing here does anything for them.
#pragma once
#include "engine/scenes/scene_base.h"
#include "platform/ui/camera.h"

namespace DeduzUrazod {

class CamFittedScene : public SceneBase {
  public:
    struct SceneCameraParam {
        bool ofp = false;  // this point counts, not the scene's own
        Vector2 focusPoint;
    };

    virtual Vector2 Size() const;  // in units of the world; its lower left corner is (0, 0)
    float CameraMaxSize() const;   // half the height that is seen when it is zoomed out
    // The greatest height at which a view of this shape stays inside.
    static float GetOptimalCamHeight(Vector2 sceneSize, float aspectRatio);

    // A scene whose root is a canvas lies on the screen, like a window. One that a camera shows has its canvases below
    // its root: one in the scene, and others for what stays where it is on the screen.
    static bool LiesOnScreen(const SceneBase& scene);
    // The one that shows the layer of the scene's root; none for a scene on the screen.
    Ref<Camera> SceneCamera() const;
    // The scale of the scene; 1: its whole height is seen.
    float Scale() const;
    void SetScale(float scale);
    const Rect& VisibleRect() const { return visible_; }  // what the player may see of it
    void SetVisibleRect(const Rect& area) { visible_ = area; }

    void SetupCamera() override;
    static void Describe();

  protected:
    virtual float ScaleMax() const;                          // 1 and less: it can't be zoomed
    virtual bool CutByVisibleArea() const { return false; }  // the player stays in the part that is seen at first
    virtual bool IsSceneDragEnabled() const { return true; }
    virtual void OnSceneDrag(Vector2 pixels);
    virtual void OnSceneScale(Vector2 center, float pixels);
    void OnActivate() override;
    void OnLateUpdate() override;

  private:
    Vector2 FocusPoint() const;

    std::map<float, SceneCameraParam> cameraParams_;  // by the shape of the screen: width / height, two decimals
    bool overrideDefaultSize_ = false;
    int cameraHeight_ = 0;
    Vector2 focusPoint_;
    float maxSceneScale_ = 0;
    float shape_ = 0;  // of the screen that the camera was set up for
    Rect visible_;
};

}  // namespace DeduzUrazod
