// Animations of found items: an item grows and fades away, or flies to its entry in the list of items to find.
#pragma once
#include <functional>

#include "engine/scenes/animation_handler.h"
#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod::AnimationHelper {

// Both animations are grouped under the item, to be paused or cancelled together. The item keeps its final state.
void ItemFoundAnim(AnimationHandler& handler, ColoredSceneItem& item, const AnimationHandler::Completion& onComplete);
// The item jumps up, then flies in a curve to the world position that `place` returns, and arrives at the given scale.
// `place` is called in each frame, since the world position of something on the screen changes when the player pans.
void FlyAnim(AnimationHandler& handler, SceneItemAbstract& item, const std::function<Vector2()>& place, float scale,
             float seconds, const AnimationHandler::Completion& onComplete);
void Describe();

}  // namespace DeduzUrazod::AnimationHelper
