/*
 * Turns filled orders and board events into tournament points, and runs the gifts that one of the
 * two tournaments gives on the way. Points go out through PostScore. OnPoints adds points to
 * gifts_, and Reach then moves the track forward, reports the waypoints and stores it. The
 * waypoints come from the match's metadata and are read on the first successful call of Gifts(),
 * so code that needs them has to call it before using gifts_ directly. Changes to gifts_ stay in
 * memory until StoreGifts writes them.
 */
#include "game/tournaments/tournament_kinds.h"

#include "engine/database/after_commit.h"
#include "engine/database/data_requester.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/components/badges.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/rules/inventory.h"
#include "game/merge_board/rules/moves.h"
#include "game/orders/tasks.h"
#include "game/rewards/currency_helper.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::GameEvents {
namespace {

// The badge stands for gifts that are reached but not taken. Reach sets it; a new run, the end of
// a run and the taking of the last gift clear it.
void ShowBadge(bool isReady) { Container::Get<IBadgeHandler>()->SetBadgeStatus("mt_reward_ready", isReady); }

}  // namespace

// --- The Flower Show

GameEventType GameEventMergeTournamentInfo::Type() const {
    // The result is the bitwise or of two kinds, so a check for one of them has to look at its
    // bits instead of comparing for equality.
    return static_cast<GameEventType>(static_cast<int>(GameEventType::GrindInMainGame) |
                                      static_cast<int>(GameEventType::Tournament));
}

void GameEventMergeTournamentInfo::OnOrderFilled(const MergeGames::BaseTask&,
                                                 const std::vector<MergeGames::BoardEvent>& taken) {
    // Posts one sum for the whole order: items worth 0, 2 and 3 give a single score of 5. An order
    // without points neither shows nor posts anything.
    int64_t points = 0;
    for (const auto& event : taken) points += event.item.MergeTournamentReward();
    if (points < 1) return;
    ShowWhenGuestPays();
    PostScore(points);
}

bool GameEventMergeTournamentInfo::OnBoardEvent(const MergeGames::BoardEvent& event) {
    // Both paths return false, so the result doesn't tell the caller whether points were posted.
    if (event.cutReward < 1) return false;
    ShowWhenGuestPays();
    PostScore(event.cutReward);
    return false;
}

void GameEventMergeTournamentInfo::ReadSettings() {
    TournamentEvent::ReadSettings();
    // Uses the same key as StoreGifts. With nothing stored, gifts_ keeps its current value.
    if (const auto stored = GetCustomContent("a_data"); stored && !stored->empty()) FillFromJson(gifts_, *stored);
}

void GameEventMergeTournamentInfo::OnActivate() {
    TournamentEvent::OnActivate();
    gifts_ = {};
    // Without this, Gifts() would return the emptied track at once and not read the waypoints of
    // the new match.
    isRead_ = false;
    ShowBadge(false);
}

const GiftTrack& GameEventMergeTournamentInfo::Gifts() {
    if (isRead_) return gifts_;
    const auto match = GetMatch();
    // isRead_ stays false here, so a later call tries again once there is a match.
    if (!match) {
        LogError("{}.WaypointsData: Match is not available!", NameInLog());
        return gifts_;
    }
    gifts_.SetWaypoints(ReadWaypoints(match->Metadata));
    isRead_ = true;
    return gifts_;
}

void GameEventMergeTournamentInfo::StoreGifts() { SetCustomContent("a_data", ToJson(gifts_)); }

void GameEventMergeTournamentInfo::OnPoints(int64_t points) {
    gifts_.Add(points);
    // Before the player has joined, points are stored but reach no waypoint. OnEntered makes up
    // for that.
    if (State() != EventState::Started) return StoreGifts();
    // Taken before Reach, so that the points which reach the last waypoint still raise the event.
    // With 5 waypoints, going from index 4 to 5 raises it, but further points don't.
    const bool wasLeft = gifts_.CurWaypointIndex() < Gifts().Count();
    Reach();
    if (wasLeft) AfterCommit([this] { OnActivityValueChanged.Raise(); }, &OnActivityValueChanged);
}

// Points from before joining count towards the gifts as well.
void GameEventMergeTournamentInfo::OnEntered() { Reach(); }

void GameEventMergeTournamentInfo::Reach() {
    // Calling Gifts() here also loads the waypoints that gifts_.Reach() needs.
    const int before = Gifts().CurWaypointIndex();
    if (gifts_.Reach() > 0) ShowBadge(true);
    // One call can pass several waypoints: going from index 2 to 4 sends 3 and 4. StoreGifts
    // follows even if none was reached, because OnPoints relies on it to save the added points.
    for (int number = before + 1; number <= gifts_.CurWaypointIndex(); number++) SendWaypoint(number);
    StoreGifts();
}

std::shared_ptr<Reward> GameEventMergeTournamentInfo::HandleWaypointReward(int index) {
    if (State() != EventState::Started) return nullptr;
    // Opened before the payout and the storing of the track, so that they belong to one unit. The
    // caller gets the reward only if the commit succeeds.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    const auto reward = Gifts().Count() > 0 ? gifts_.Take(index) : nullptr;
    if (reward) Container::Get<ICurrencyHelper>()->Reward(*reward);
    // Other reached gifts may still be waiting, in which case the badge stays.
    if (!gifts_.HasGift()) ShowBadge(false);
    StoreGifts();
    return work.Commit() ? reward : nullptr;
}

void GameEventMergeTournamentInfo::ResetHandledActivities() {
    if (State() != EventState::Started) return;
    gifts_.ResetHandledActivities();
    StoreGifts();
}

std::shared_ptr<Reward> GameEventMergeTournamentInfo::UntakenGifts() {
    ShowBadge(false);
    // Pays out nothing and doesn't store the track; the caller gets the combined reward, or null
    // if the match has no waypoints.
    return Gifts().Count() > 0 ? gifts_.TakeAll() : nullptr;
}

// Also removes the points from stored items, or they would count in the next run.
void GameEventMergeTournamentInfo::Finish(EventEnd end) {
    // The points on the board, those in the inventory and the end of the event are handled in one
    // unit of work.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    MergeGames::IDbAccess::ResetMergeTournamentRewardsField();
    MergeGames::IDbAccess::ResetMergeTournamentRewardsInventory();
    TournamentEvent::Finish(end);
    work.CommitOrRestart();
}

// While the merge screen exists, it updates the items in memory itself.
void GameEventMergeTournamentInfo::OnRunEnded(EventEnd end) {
    TournamentEvent::OnRunEnded(end);
    if (Container::Get<IScenesManager>()->GetSceneObject("merge_game")) return;
    Container::Get<MergeGames::IMergeGameResourceManager>()->Inventory().ReadInventory();
}

// Passes both numbers of a progress to a script.
template <auto get>
static int64_t ProgressOf(GameEventMergeTournamentInfo& show, int64_t& target) {
    // The script receives the current value as the result and the maximum through `target`.
    const auto [value, maximum] = (show.Gifts().*get)();
    target = maximum;
    return value;
}

void GameEventMergeTournamentInfo::Describe() {
    Class<GameEventMergeTournamentInfo> c("Game.GameEvents.GameEventMergeTournamentInfo");
    c.bases<TournamentEvent>();
    c.jsonAll();
    using Show = GameEventMergeTournamentInfo;
    // These four read gifts_ directly and so work without a match. WaypointsData and the progress
    // methods go through Gifts(), which logs an error if there is none.
    c.property("CurWaypointIndex", +[](Show& show) { return show.gifts_.CurWaypointIndex(); });
    c.property("CurActivitiesValue", +[](Show& show) { return show.gifts_.CurActivitiesValue(); });
    c.property("HandledWaypointIndex", +[](Show& show) { return show.gifts_.HandledWaypointIndex(); });
    c.property("HandledActivitiesValue", +[](Show& show) { return show.gifts_.HandledActivitiesValue(); });
    c.property("WaypointsData", +[](Show& show) { return OrNothing(Shared(show.Gifts().WaypointsData())); });
    c.method("GetWaypointProgress", ProgressOf<&GiftTrack::GetWaypointProgress>);
    c.method("GetHandledWaypointProgress", ProgressOf<&GiftTrack::GetHandledWaypointProgress>);
    c.method("HandleWaypointReward", &Show::HandleWaypointReward);
    c.method("ResetHandledActivities", &Show::ResetHandledActivities);
    c.field("OnActivityValueChanged", &Show::OnActivityValueChanged);
    Class<TournamentWaypoint> waypoint("Game.GameEvents.TournamentWaypoint");
    waypoint.field("ActivitiesCount", &TournamentWaypoint::ActivitiesCount);
    waypoint.field("Reward", &TournamentWaypoint::Reward);
}

// --- The Golden Sheaf

// The points are part of the order's reward.
void GameEventEndgameTournamentInfo::OnOrderFilled(const MergeGames::BaseTask& order,
                                                   const std::vector<MergeGames::BoardEvent>&) {
    // Posts no score, since AddCurrency does that for the currency in the reward.
    if (order.Reward() && !order.Reward()->GetFilteredItems<RewardItemGameEventCurrency>().empty()) ShowWhenGuestPays();
}

void GameEventEndgameTournamentInfo::Describe() {
    Class<GameEventEndgameTournamentInfo> c("Game.GameEvents.GameEventEndgameTournamentInfo");
    c.bases<TournamentEvent>();
    c.jsonAll();
    // The registered name has the B before "Info", unlike the C++ name.
    Class<GameEventEndgameTournamentInfoB> b("Game.GameEvents.GameEventEndgameTournamentBInfo");
    b.bases<GameEventEndgameTournamentInfo>();
    b.jsonAll();
}

}  // namespace Game::GameEvents
