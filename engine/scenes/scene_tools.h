// Finds the roots of loaded scenes, and selects which camera shows a tree of objects.
#pragma once
#include <string>
#include <string_view>

#include "platform/objects/scenes.h"

namespace DeduzUrazod::SceneTools {

// Returns the only root, or the one with the scene's name. Logs an error and returns null if there is none.
Object* GetSceneRoot(const Scene& scene);
Object* GetActiveSceneRoot();

// Move a tree of objects to a layer from 0 to 31, or to the layer "Default" or "Closeup".
void SetLayer(Object& root, int layer);
void SetLayer(Object& root, std::string_view layerName);
void SetLayerForCamera(Object& root, const std::string& cameraName);
void SetActiveCameraLayer(Object& root);
void Describe();

}  // namespace DeduzUrazod::SceneTools
