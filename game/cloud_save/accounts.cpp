/*
 * Connects the player with the backend at startup and shares the resulting services through the
 * container. The player ID is settled first, since the account, leaderboard and asset services are
 * all built with it, and the last two also hold the account itself. Signing in is set up
 * separately, because it depends on the player's consent.
 */
#include "game/cloud_save/accounts.h"

#include "engine/core/app_global.h"
#include "engine/core/app_paths.h"
#include "engine/core/container.h"
#include "engine/services/account/leaderboard.h"
#include "engine/services/account/player_assets.h"
#include "engine/services/sign_in/authentication.h"
#include "game/settings/consent.h"
#include "game/settings/player_id.h"
#include "platform/app/app.h"
#include "platform/kits/social.h"
#include "platform/outside/environment.h"

namespace Game {

void RegisterAccounts() {
    Preferences& preferences = app::TheApp().GetPreferences();
    const std::filesystem::path keyFile = AppPaths::PersistentData() / "key";
    // The backend rejects an ID without its password, so that nothing could be saved. The player gets a new ID instead.
    if (AuthService::HasLostSecrets(preferences, keyFile)) ForgetPlayerId(preferences);
    // Has to follow the check above, or the services would be built with the ID that was just
    // forgotten.
    const std::string player = PlayerId(preferences);
    const bool isSandbox = AppGlobal::IsSandbox();
    // Host and key switch together on isSandbox, so keep the two choices in step.
    const std::shared_ptr<IAuthService> account =
        Make<AuthService>(isSandbox ? "qvx.pondra.dev" : "qvx.pondra", player, preferences, keyFile,
                          TheEnvironment().Key(isSandbox ? "accounts_development" : "accounts"));
    Container::Register(account);
    Container::Register<ILeaderboardService>(Make<LeaderboardService>(account, player, preferences));
    Container::Register<IPlayerAssetService>(Make<PlayerAssetService>(account, player));
}

void RegisterSignIns() {
    Preferences& preferences = app::TheApp().GetPreferences();
    social::SetAutomaticEvents(true);
    // Consent is read once here; a later change needs another call.
    social::SetCollectsAdvertiserId(GameConsent::IsAdsIdAgree(preferences));
    DeduzUrazod::RegisterSignIns(preferences);
}

}  // namespace Game
