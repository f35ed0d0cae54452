/*
 * Runs the Describe functions of the event types, which register their names, bases, fields and
 * methods with the type system. DescribeEvents is the entry point: it works through the shared
 * types first, then through the kinds of events, and leaves the board game to a helper. Bases come
 * ahead of the types that build on them, as with GameEventButton, GameEventButtonWithInfo and then
 * GameEventCard. A new type's Describe has no effect until it is called, so it has to be added to
 * a list like these.
 */
#include "game/events/board_game/board_game_screen.h"
#include "game/events/board_game/board_game_windows.h"
#include "game/events/board_game/die.h"
#include "game/events/cadenced_event.h"
#include "game/events/collect_rewards/collect_rewards_panel.h"
#include "game/events/collect_rewards/game_event_collect_rewards_info.h"
#include "game/events/collect_rewards/win_collect_rewards_event.h"
#include "game/events/enters_event.h"
#include "game/events/game_event_button.h"
#include "game/events/game_event_card.h"
#include "game/events/game_events_manager.h"
#include "game/events/game_events_scheduler.h"
#include "game/events/marathons/game_event_ads_marathon_info.h"
#include "game/events/marathons/game_event_rewards_marathon_info.h"
#include "game/events/marathons/win_ads_marathon.h"
#include "game/events/marathons/win_rewards_marathon.h"
#include "game/events/passes/game_event_golden_pass_info.h"
#include "game/events/passes/golden_pass_buttons.h"
#include "game/events/passes/win_pass.h"
#include "game/events/piggy_bank/game_event_piggy_bank_info.h"
#include "game/events/piggy_bank/piggy_bank_button.h"
#include "game/events/piggy_bank/piggy_bank_panel.h"
#include "game/events/piggy_bank/win_piggy_bank.h"
#include "game/events/win_contest_result.h"
#include "game/events/win_game_event.h"

namespace Game::GameEvents {

// Static, so that it can be reached from this file alone. DescribeBoardRules is a free function,
// while the other calls go to static members of the types they describe.
static void DescribeBoardGame() {
    DescribeBoardRules();
    BoardGameSettings::Describe();
    GameEventBoardGameInfo::Describe();
    BoardGameTile::Describe();
    TileRewardAbstract::Describe();
    TilePoints::Describe();
    TileReward::Describe();
    TileBonus::Describe();
    TileStart::Describe();
    Dice::Describe();
    BoardGameLeaderboardItemUIRank::Describe();
    BGLeaderboardItemUI::Describe();
    HorizontalLeaderboardHandler::Describe();
    BoardGameMainScreen::Describe();
    WinBoardGameJoin::Describe();
    WinBoardGameFinish::Describe();
    WinBoardGameOffer::Describe();
    BGTopPanelHelper::Describe();
}

}  // namespace Game::GameEvents

void DescribeEvents() {
    using namespace Game::GameEvents;
    // The calls run in the order written. Keep a type below those it names in bases<>():
    // GameEventInfo stands before the events, and EventSettings before CollectRewardsSettings.
    GameEventInfo::Describe();
    EventSettings::Describe();
    GameEventsManager::Describe();
    GameEventsScheduler::Describe();
    GameEventButton::Describe();
    GameEventButtonWithInfo::Describe();
    GameEventCard::Describe();
    // WinCollectRewardsEvent further down names this type as its base, which is why it is
    // described here among the shared ones.
    WinGameEventAbstract::Describe();
    WinGameEventInfoAbstract::Describe();
    WinContestResult::Describe();
    EntersEvent::Describe();
    CollectRewardsSettings::Describe();
    GameEventCollectRewardsInfo::Describe();
    CollectRewardsEventPanel::Describe();
    RewardProgressSegment::Describe();
    CollectRewardsProgress::Describe();
    WinCollectRewardsEvent::Describe();

    MarathonEvent::Describe();
    GameEventAdsMarathonInfo::Describe();
    AdsMarathonItem::Describe();
    WinAdsMarathon::Describe();
    GameEventRewardsMarathonInfo::Describe();
    RewardsMarathonItem::Describe();
    WinRewardsMarathon::Describe();

    PassSettings::Describe();
    PassEvent::Describe();
    GameEventGoldenPassInfo::Describe();
    GoldenPassButton::Describe();
    GoldenPassIngameButton::Describe();
    GoldenPassItem::Describe();
    WinPass::Describe();
    WinPassPurchase::Describe();

    PiggyBankSettings::Describe();
    GameEventPiggyBankInfo::Describe();
    PiggyBankButton::Describe();
    PiggyBankPanel::Describe();
    WinPiggyBank::Describe();

    Die::Describe();
    DieSound::Describe();
    DescribeBoardGame();
}
