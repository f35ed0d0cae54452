/*
 * Grants a list of prizes in order as filled orders earn points, during weekly opening hours.
 * Progress is a pair: index_ counts the prizes reached, and value_ holds the points towards the
 * next one, so a prize's cost is subtracted when it is granted. ReadSettings has to load the
 * prizes before points are added, since AddValue takes an empty list for a completed one. A loop
 * started in CatchUp notices when the hours begin, and OnActivate sets the duration to the time
 * left until closing.
 */
#include "game/events/collect_rewards/game_event_collect_rewards_info.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_requester.h"
#include "engine/scripting/lua_script_helper.h"
#include "engine/time/time_tools.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/orders/tasks.h"
#include "game/rewards/currency_helper.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::GameEvents {

// --- Days of the week

TimeSpan CollectRewardsSettings::WeeklyStartTime() const {
    const auto time = TimeTools::ParseTimeOfDay(startTime);
    static std::string refused = "0:00";  // the last invalid value, so that it is logged only once
    if (!time && std::exchange(refused, startTime) != startTime)
        LogError("CollectRewardsSettings: Invalid time format: '{}'!", startTime);
    // Start day 3 and 10:30 give 2 days and 10.5 hours from the beginning of the week. A time that
    // can't be parsed counts as midnight.
    return TimeSpan::Days(startDay - 1) + time.value_or(TimeSpan());
}

TimeSpan CollectRewardsSettings::UntilClosing(DateTime now) const {
    const TimeSpan start = WeeklyStartTime(), end = start + FromDays(Duration);
    // Day number 1 becomes 0 and day number 0 becomes 6, so the week begins with day 1, as it does
    // for startDay.
    const TimeSpan ofWeek = TimeSpan::Days((now.Split().dayOfWeek + 6) % 7) + (now - now.Date());
    // With a start at 4 days 8 hours and a duration of 2, the end is at 6 days 8 hours; at 5 days
    // 8 hours one day is left. Zero means closed, which includes the moment of the end itself.
    return start <= ofWeek && ofWeek < end ? end - ofWeek : TimeSpan();
}

TimeSpan GameEventCollectRewardsInfo::UntilClosing() const { return hours_.UntilClosing(TheEnvironment().UtcNow()); }

// Opening hours take the place of the base class's timer check.
bool GameEventCollectRewardsInfo::IsAvailable() const { return MeetsConditions() && IsOpen(); }

void GameEventCollectRewardsInfo::CatchUp() {
    RewardEvent::CatchUp();
    WaitForOpening().RunDetached();
}

Task<> GameEventCollectRewardsInfo::WaitForOpening() {
    while (true) {
        // Taken before the wait, so the check runs every second while closed and once more just
        // after opening, then not until the event has closed again.
        const bool wasOpen = IsOpen();
        co_await Seconds(1);
        if (!wasOpen) CheckEventAvailability();
    }
}

// --- Runs

void GameEventCollectRewardsInfo::ReadSettings() {
    RewardEvent::ReadSettings();
    // A copy, so later changes of the remote settings don't move the opening hours.
    hours_ = *settings_;
    const auto script = ReadScript();
    const auto items = TableOf(script->LuaObject->Get("items"));
    for (const auto& [key, value] : items->GetData()) {
        const auto item = value.To<std::shared_ptr<LuaTable>>();
        items_.push_back({{TableOf(item->Get("Reward")), Name()}, item->Get("Cost").To<int>()});
    }
    if (items_.empty()) throw std::runtime_error("There are no prizes");
    FitProgress();
}

// The value stays below the cost of the next prize, which would otherwise count as reached without being granted.
void GameEventCollectRewardsInfo::FitProgress() {
    // Saved progress may not fit a changed list. An index equal to the size is valid and means
    // that all prizes are granted.
    index_ = std::clamp(index_, 0, static_cast<int>(items_.size()));
    // A cost of 50 caps the value at 49. The inner max keeps clamp's upper bound from falling
    // below the lower one when a cost is 0.
    if (index_ < std::ssize(items_)) value_ = std::clamp(value_, 0, std::max(GetLocalProgress().total - 1, 0));
}

void GameEventCollectRewardsInfo::OnActivate() {
    value_ = index_ = 0;
    // Timers drop fractions of a second. An event that ended before its opening hours did would begin again.
    SetDuration(TimeSpan::Seconds(std::ceil(UntilClosing().TotalSeconds())));
}

int GameEventCollectRewardsInfo::PointsFor(const MergeGames::BaseTask& order) {
    const int gold = order.Reward() ? order.Reward()->AmountOf(CurrencyType::Gold) : 0;
    // Below 50, each gold is a point; from there on, points grow with the logarithm in steps of 5.
    // 50 gold give 50 points, 500 give 75.
    return gold < 50 ? gold : 5 * static_cast<int>(std::nearbyint(5 * std::log10(2.0 * gold)));
}

void GameEventCollectRewardsInfo::OnOrderFilled(const MergeGames::BaseTask& order,
                                                const std::vector<MergeGames::BoardEvent>&) {
    const int points = PointsFor(order);
    if (State() != EventState::Started || points < 1) return;
    ShowWhenGuestPays();
    AddValue(points);
}

void GameEventCollectRewardsInfo::AddValue(int value) {
    if (value < 1) return Log().Error("GameEventCollectRewardsInfo: Invalid value '{}'!", value);
    if (!IsStarted("AddValue")) return;
    db::UnitOfWork work(DataRequesterLocal::Connection());
    // Added in 64 bits and capped, since the sum could overflow an int.
    value_ = static_cast<int>(std::min<int64_t>(int64_t{value_} + value, INT32_MAX));
    // One gain can reach several prizes. With costs of 10 and 20, 5 points plus 30 make 35; both
    // costs are subtracted, which leaves 5 points and index_ at 2.
    while (index_ < std::ssize(items_) && value_ >= items_[static_cast<size_t>(index_)].cost) {
        const Item& reached = items_[static_cast<size_t>(index_++)];
        value_ -= reached.cost;
        SendWaypoint(index_);
        Container::Get<ICurrencyHelper>()->Reward(reached.reward);
    }
    // Listeners read the new progress, so they are told only after the commit.
    AfterCommit([this] { OnValueChanged.Raise(); }, &OnValueChanged);
    if (index_ < std::ssize(items_))
        Store();
    else
        Complete();
    work.CommitOrRestart();
}

GameEventCollectRewardsInfo::Progress GameEventCollectRewardsInfo::GetLocalProgress() const {
    if (items_.empty()) return {};  // not initialised yet
    // After the last prize the bar stays full.
    if (index_ >= std::ssize(items_)) return {items_.back().cost, items_.back().cost};
    return {value_, items_[static_cast<size_t>(index_)].cost};
}

float GameEventCollectRewardsInfo::GetAbsoluteProgress() const {
    const auto [current, total] = GetLocalProgress();
    const auto reached = static_cast<float>(index_);
    if (index_ >= std::ssize(items_)) return reached;
    // Two prizes reached and 15 of 60 points give 2.25. The max avoids a division by zero.
    return reached + static_cast<float>(current) / static_cast<float>(std::max(total, 1));
}

void GameEventCollectRewardsInfo::OnRunEnded(EventEnd end) {
    RewardEvent::OnRunEnded(end);
    if (end != EventEnd::Stopped) Container::Get<IWindowsManager>()->PushWindowOnce(ClosingWindow());
}

void CollectRewardsSettings::Describe() {
    Class<CollectRewardsSettings> c("Game.GameEvents.CollectRewardsSettings");
    c.bases<EventSettings>();
    c.field("start_day", &CollectRewardsSettings::startDay).json("start_day");
    c.field("start_time", &CollectRewardsSettings::startTime).json("start_time");
}

void GameEventCollectRewardsInfo::Describe() {
    Class<Item> item("Game.GameEvents.CollectRewardsItem");
    item.field("reward", &Item::reward);
    item.field("cost", &Item::cost);
    Class<GameEventCollectRewardsInfo> c("Game.GameEvents.GameEventCollectRewardsInfo");
    c.bases<GameEventInfo>();
    using Event = GameEventCollectRewardsInfo;
    c.field("value", &Event::value_).json("value").always().hidden();
    // The JSON key differs from the field's name; progress saved under it would be lost if the key
    // changed.
    c.field("index", &Event::index_).json("c_index").always().hidden();
    c.property("Value", &Event::Value, &SetProgress<Event, &Event::value_>);
    c.property("CurItemIndex", &Event::CurItemIndex, &SetProgress<Event, &Event::index_>);
    c.property("Items", +[](const GameEventCollectRewardsInfo& event) { return Shared(event.items_); });
    c.property("StartTime", +[](const GameEventCollectRewardsInfo& event) { return event.hours_.WeeklyStartTime(); });
    c.method("AddValue", &GameEventCollectRewardsInfo::AddValue);
    c.method("GetLocalProgress", +[](GameEventCollectRewardsInfo& event, int& current, int& total) {
        current = event.GetLocalProgress().current;
        total = event.GetLocalProgress().total;
    });
    c.method("GetAbsoluteProgress", &GameEventCollectRewardsInfo::GetAbsoluteProgress);
    c.field("OnValueChanged", &GameEventCollectRewardsInfo::OnValueChanged);
}

}  // namespace Game::GameEvents
