#include "engine/scenes/start_scenes.h"

#include "engine/scenes/chapters.h"
#include "engine/scenes/location_messages.h"
#include "engine/scenes/scenes_service.h"

namespace DeduzUrazod {

void RegisterScenes() {
    const auto scenes = Make<ScenesManager>();
    Container::Register(std::shared_ptr<IScenesManager>(scenes));
    Container::Register(MakeLocationMessageDispatcher(*scenes));
    Container::Register(std::shared_ptr<IChaptersManager>(std::make_shared<GameChaptersManager>()));
}

}  // namespace DeduzUrazod
