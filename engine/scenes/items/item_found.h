// The animation of a found item, which grows and fades away.
#pragma once
#include "engine/scenes/animation_handler.h"
#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod::AnimationHelper {

// Growing and fading are grouped under the item, to be paused or cancelled together. The item keeps its final state.
void ItemFoundAnim(AnimationHandler& handler, ColoredSceneItem& item, const AnimationHandler::Completion& onComplete);
void Describe();

}  // namespace DeduzUrazod::AnimationHelper
