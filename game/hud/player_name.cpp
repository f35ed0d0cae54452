#include "game/hud/player_name.h"

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/services/tournaments/tournament_service.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player_game.h"

namespace Game {

using namespace DeduzUrazod;

Task<> AskForPlayerName(Owner& owner) {
    const auto player = Container::Get<IPlayerGame>();
    if (!DataAccess::GlobalValueIsExists("player_name")) {
        co_await NextFrame();
        const auto window = Open("WinPlayerName");
        if (auto* name = dynamic_cast<IWinPlayerName*>(window.Get())) name->SetMakeChangeNameRequestsFlag(false);
        const auto closed = std::make_shared<Promise<void>>();
        if (window) window->OnClosed.Add(owner, [closed] { closed->Resolve(); });
        if (window) co_await closed->Wait();
    }
    Container::Get<IGameOnManager>()->UpdatePlayer(player->Name()).RunDetached();
}

}  // namespace Game
