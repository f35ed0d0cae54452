/*
 * Looks up root objects and assigns layers to whole trees, for C++ and for scripts. The functions
 * that take a camera translate it into a layer number, and all of them end in the recursive
 * SetLayer(). They differ in what happens without a usable layer: a named camera leaves the tree
 * unchanged, the active one falls back to layer 0.
 */
#include "engine/scenes/scene_tools.h"

#include "engine/scenes/camera_manager.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::SceneTools {

Object* GetSceneRoot(const Scene& scene) {
    const std::vector<Object*>& roots = scene.Roots();
    // A single root is accepted whatever its name; names matter only if there are several or none.
    if (roots.size() == 1) return roots.front();
    const auto named = std::ranges::find(roots, scene.Name(), [](const Object* root) { return root->Name(); });
    if (named != roots.end()) return *named;
    if (roots.empty())
        LogError("SceneTools: Scene '{}' has no root objects!", scene.Name());
    else
        LogError("SceneTools: Couldn't determine root object in the scene '{}'!", scene.Name());
    return nullptr;
}

Object* GetActiveSceneRoot() { return GetSceneRoot(TheScenes().Active()); }

void SetLayer(Object& root, int layer) {
    root.SetLayer(layer);
    // Overwrites the layers of all descendants, including those that differed from the root's.
    for (Object* child : root.Children()) SetLayer(*child, layer);
}

void SetLayer(Object& root, std::string_view layerName) {
    constexpr std::pair<std::string_view, int> layers[] = {{"Default", 0}, {"Closeup", 5}};  // as in scenes/start.lua
    const auto* named = std::ranges::find(layers, layerName, &std::pair<std::string_view, int>::first);
    if (named != std::end(layers)) return SetLayer(root, named->second);
    // An unknown name changes nothing in the tree.
    LogError(&root, "SetLayer for '{}': There is no layer with name '{}'!", root.Name(), layerName);
}

void SetLayerForCamera(Object& root, const std::string& cameraName) {
    const Ref<Camera> camera = CameraManager::GetCamera(cameraName);
    // A missing camera is treated like one without a layer.
    const int layer = camera ? CameraManager::GetCameraLayer(*camera) : -1;
    if (layer >= 0) SetLayer(root, layer);
}

void SetActiveCameraLayer(Object& root) {
    const Ref<Camera> camera = CameraManager::ActiveCamera();
    // With no active camera, or a layer of -1, the tree goes to layer 0.
    SetLayer(root, camera ? std::max(0, CameraManager::GetCameraLayer(*camera)) : 0);
}

namespace {
struct SceneTools {};  // the class name under which scripts call these functions
}  // namespace

void Describe() {
    Class<SceneTools> c("DeduzUrazod.Scene.SceneTools");
    c.staticMethod("GetSceneRoot", +[](const Scene& scene) { return Ref<Object>(GetSceneRoot(scene)); });
    // The lambdas pick one overload each, as the bare name would be ambiguous.
    c.staticMethod("SetLayer", +[](Object& root, std::string_view layerName) { SetLayer(root, layerName); });
    c.staticMethod("SetLayer", +[](Object& root, int layer) { SetLayer(root, layer); });
    c.staticMethod("GetActiveSceneRoot", +[]() { return Ref<Object>(GetActiveSceneRoot()); });
    c.staticMethod("SetLayerForCamera",
                   +[](Object& root, const std::string& camera) { SetLayerForCamera(root, camera); });
    c.staticMethod("SetActiveCameraLayer", +[](Object& root) { SetActiveCameraLayer(root); });
}

}  // namespace DeduzUrazod::SceneTools
