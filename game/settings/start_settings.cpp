/*
 * Puts three services into the container. The vibration helper gets the same options object as the
 * container, so both see every change of a setting.
 */
#include "game/settings/start_settings.h"

#include "engine/core/container.h"
#include "game/settings/game_options.h"
#include "game/settings/player_id.h"
#include "game/settings/taptic.h"
#include "platform/app/app.h"

namespace Game {
namespace {

struct PlayerIdHolder final : IPlayerIdHolder {
    // Reads the preferences at each call, so after ForgetPlayerId() the next call returns the new
    // ID.
    std::string Id() const override { return PlayerId(app::TheApp().GetPreferences()); }
};

}  // namespace

void RegisterOptions() {
    Container::Register<IPlayerIdHolder>(std::make_shared<PlayerIdHolder>());
    const std::shared_ptr<IGameOptions> options = MakeGameOptions();
    Container::Register(options);
    Container::Register<ITapticHelper>(std::make_shared<TapticHelper>(options));
}

}  // namespace Game
