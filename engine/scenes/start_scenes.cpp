/*
 * Makes one scenes manager and shares it: the container gets it as IScenesManager, while the
 * message dispatcher is built on the object itself.
 */
#include "engine/scenes/start_scenes.h"

#include "engine/scenes/location_messages.h"
#include "engine/scenes/scenes_service.h"

namespace DeduzUrazod {

void RegisterScenes(std::shared_ptr<IChaptersManager> chapters) {
    const auto scenes = Make<ScenesManager>();
    Container::Register(std::shared_ptr<IScenesManager>(scenes));
    Container::Register(MakeLocationMessageDispatcher(*scenes));
    Container::Register(std::move(chapters));
}

}  // namespace DeduzUrazod
