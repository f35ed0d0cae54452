// The roots of loaded scenes, and which camera sees a whole tree of objects.
#pragma once
#include "platform/objects/scenes.h"

namespace DeduzUrazod::SceneTools {

// The only root, or the one that is called like the scene. Null with an error line when there is none.
Object* GetSceneRoot(const Scene& scene);
Object* GetActiveSceneRoot();

void SetLayer(Object& root, int layer);  // it and everything below
void SetLayerForCamera(Object& root, const std::string& cameraName);
void SetActiveCameraLayer(Object& root);
void Describe();

}  // namespace DeduzUrazod::SceneTools
