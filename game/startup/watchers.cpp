/*
 * Starts the watchdog for every device and, except on development devices, creates an error sender
 * and puts it into the container. The sender then receives details about the player as custom
 * keys, as soon as the player's game and the purchase helper are registered. Listeners keep the
 * name and the purchase value current after that.
 */
#include "game/startup/watchers.h"

#include <thread>

#include "engine/core/container.h"
#include "engine/support/error_sender.h"
#include "engine/ui/console/commands.h"
#include "game/economy/ltv_helper.h"
#include "game/economy/player_game.h"
#include "game/settings/player_id.h"
#include "platform/app/app.h"
#include "platform/kits/watchdog.h"
#include "platform/outside/environment.h"

namespace Game {

void RegisterWatchers() {
    [[maybe_unused]] static const auto& hang = Console::TheCommands().Add<double>(
        "hang", "Blocks the main thread for some seconds, to test the watchdog", [](double seconds) {
        watchdog::Start();
        std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
    });
    watchdog::Start();
    watchdog::SetLabel("Game initializing");
    if (TheEnvironment().device.development) return;
    // The callbacks below copy this pointer, so the sender lives as long as they do.
    const std::shared_ptr<IErrorSender> errors = Make<ErrorSender>(PlayerId(app::TheApp().GetPreferences()));
    Container::Register(errors);
    Container::CallOnRegister<IPlayerGame>([errors](const std::shared_ptr<IPlayerGame>& player) {
        errors->SetCustomKey("Level", fmt::to_string(player->XpPointsHandler().Level()));
        errors->SetCustomKey("PlayerName", player->Name().empty() ? player->DefaultName() : player->Name());
        player->OnNameChanged.Add([errors](const std::string& name) { errors->SetCustomKey("PlayerName", name); });
    });
    Container::CallOnRegister<ILtvHelper>([errors](const std::shared_ptr<ILtvHelper>& purchases) {
        const auto report = [errors](int64_t cents) {
            // Zero leaves the key unset. Two digits are forced for the cents: 1205 becomes
            // "12.05", not "12.5".
            if (cents > 0) errors->SetCustomKey("Ltv", fmt::format("{}.{:02}", cents / 100, cents % 100));
        };
        report(purchases->LifetimeValue());
        purchases->OnValueChanged.Add(report);
    });
}

}  // namespace Game
