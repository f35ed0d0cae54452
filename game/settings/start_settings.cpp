#include "game/settings/start_settings.h"

#include "engine/core/container.h"
#include "game/settings/game_options.h"
#include "game/settings/taptic.h"

namespace Game {

void RegisterOptions() {
    using DeduzUrazod::Container;
    const std::shared_ptr<IGameOptions> options = MakeGameOptions();
    Container::Register(options);
    Container::Register<ITapticHelper>(std::make_shared<TapticHelper>(options));
}

}  // namespace Game
