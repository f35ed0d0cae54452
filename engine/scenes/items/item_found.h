// A found item grows about its middle while it fades away.
#pragma once
#include "engine/scenes/animation_handler.h"
#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod::AnimationHelper {

// The item binds both movements, so the handler can hold or cancel them. It stays as it is at the end.
void ItemFoundAnim(AnimationHandler& handler, ColoredSceneItem& item, const AnimationHandler::Completion& onComplete);
void Describe();

}  // namespace DeduzUrazod::AnimationHelper
