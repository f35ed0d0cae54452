#include "engine/scenes/location_messages.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_manager.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void DescribeScenes() {
    Class<AnimationHandler> animations("DeduzUrazod.AnimationHandler");
    animations.bases<Component>();
    animations.method("Cancel", &AnimationHandler::Cancel);
    animations.method("CancelAll", &AnimationHandler::CancelAll);

    Class<ILocationMessageDispatcher> messages("DeduzUrazod.ILocationMessageDispatcher");
    messages.method("SendMessage", &ILocationMessageDispatcher::SendMessage);
    messages.method("CancelMessage", &ILocationMessageDispatcher::CancelMessage);
    messages.method("CancelMessages", &ILocationMessageDispatcher::CancelMessages);

    Class<IScenesManager> scenes("DeduzUrazod.IScenesManager");
    scenes.property("CurSceneName", &IScenesManager::CurSceneName);
    SceneBase::Describe();
    LocationScene::Describe();
}

}  // namespace DeduzUrazod
