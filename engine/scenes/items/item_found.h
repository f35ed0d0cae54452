// How found items leave the scene: one grows about its middle while it fades away, or flies to where it is listed.
#pragma once
#include <functional>

#include "engine/scenes/animation_handler.h"
#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod::AnimationHelper {

// The item binds both movements, so the handler can hold or cancel them. It stays as it is at the end.
void ItemFoundAnim(AnimationHandler& handler, ColoredSceneItem& item, const AnimationHandler::Completion& onComplete);
// The item jumps up, then flies in a bow to a place of the world, where its scale is this one. The place is asked for in
// each frame: what lies on the screen moves in the world when the player does.
void FlyAnim(AnimationHandler& handler, SceneItemAbstract& item, const std::function<Vector2()>& place, float scale,
             float seconds, const AnimationHandler::Completion& onComplete);
void Describe();

}  // namespace DeduzUrazod::AnimationHelper
