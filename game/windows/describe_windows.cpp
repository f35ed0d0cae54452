/*
 * Registers the game's windows through one call, DescribeWindows, which runs the Describe function
 * of each class or group in turn.
 */
#include "game/windows/kept_reward.h"
#include "game/windows/rating.h"
#include "game/windows/small_windows.h"
#include "game/windows/win_app_update.h"
#include "game/windows/win_buy_energy.h"
#include "game/windows/win_consent.h"
#include "game/windows/win_player_name.h"
#include "game/windows/win_reward.h"
#include "game/windows/win_settings.h"
#include "game/windows/win_sign_in.h"

void DescribeWindows() {
    using namespace Game::Windows;
    DescribeSmallWindows();
    Game::DescribeRating();
    // Comes before WinPlayerLevelUp and WinDecorLocationCompleted, which name KeptReward as their
    // base when they are described. Keep a base ahead of its derived windows.
    KeptReward::Describe();
    WinPlayerLevelUp::Describe();
    WinDecorLocationCompleted::Describe();
    WinAppUpdate::Describe();
    WinAppUpdateReward::Describe();
    WinBuyEnergyBase::Describe();
    WinBuyEnergy::Describe();
    WinBuyEventEnergy::Describe();
    WinConsent::Describe();
    WinPlayerName::Describe();
    WinReward::Describe();
    WinRewardNoCap::Describe();
    WinSettings::Describe();
    WinSignIn::Describe();
}
