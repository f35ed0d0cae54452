/*
 * Asks for the player's name if none is stored, then sends the current name to the tournaments in
 * either case.
 */
#include "game/hud/player_name.h"

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/services/tournaments/tournament_service.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player.h"

namespace Game {

// An unset condition counts as false.
static bool Is(const Func<bool>& condition) { return condition && condition(); }

Task<bool> AskForPlayerName(Owner& owner, Func<bool> isDestroyed, Func<bool> isWaiting) {
    const auto player = Container::Get<IPlayerGame>();
    const bool isNew = !DataAccess::GlobalValueIsExists(PlayerNameKey);
    if (isNew) {
        // At least one frame passes before the window opens, even without isWaiting.
        do {
            co_await NextFrame();
            if (Is(isDestroyed)) co_return false;
        } while (Is(isWaiting));
        const auto window = Open("WinPlayerName");
        if (auto* name = dynamic_cast<IWinPlayerName*>(window.Get())) name->SetMakeChangeNameRequestsFlag(false);
        // Shared with the window's handler, which may outlive this coroutine.
        const auto closed = std::make_shared<Promise<void>>();
        if (window) window->OnClosed.Add(owner, [closed] { closed->Resolve(); });
        if (window) co_await closed->Wait();
        if (Is(isDestroyed)) co_return true;
    }
    // Reads the name only now, after the window may have changed it; the sending isn't awaited.
    Container::Get<IGameOnManager>()->UpdatePlayer(player->Name()).RunDetached();
    co_return isNew;
}

}  // namespace Game
