/*
 * Carries an event through its states: Inactive, Active once it is offered, Started while it runs,
 * then Inactive again. Initialize restores the stored state and gets the timer; CatchUp then
 * attaches the listeners and ends a run whose time is up. Activate, Start and Finish each change
 * the state within a unit of work, save it with Store and leave the notifications to AfterCommit.
 * One timer measures both the run and the pause after it, and state_ tells which. Derived classes
 * join in through hooks such as OnActivate, OnStarting, GrantRewards and PauseAfter.
 */
#include "game/events/game_event_info.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/scripting/lua_script_helper.h"
#include "game/merge_board/items/merge_resources.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game::GameEvents {
namespace {

SqliteConnection& Connection() { return DataRequesterLocal::Connection(); }
DateTime Now() { return TheEnvironment().UtcNow(); }
MergeGames::IMergeGameResourceManager& Board() { return *Container::Get<MergeGames::IMergeGameResourceManager>(); }

}  // namespace

// Turns an exception from the stored data, the settings or the timer into a log entry and false.
// The timer is set last, so CatchUp, which uses it, may only follow a result of true.
bool GameEventInfo::Initialize(const std::string& name, const std::shared_ptr<LuaTable>& entry) {
    log_ = LogManager::GetLogger(ClassName(typeid(*this)));
    name_ = name;
    try {
        std::string stored;
        // Also tells Store later whether the event already has a row to update.
        isStored_ = DataAccess::TryGetValue(QueriesHolder::GetQuery("GameEventGetData", name), stored);
        if (isStored_) {
            const Json json = Json::Parse(stored);
            FillFromJson(*this, json);
            FillFromJson(customData_, json["_customData"]);
            // A stored value that is neither of the two live states counts as Inactive, so unknown
            // numbers can't get into the state checks.
            if (state_ != EventState::Active && state_ != EventState::Started) state_ = EventState::Inactive;
        }
        LuaScriptHelper::TryGetTableValue(*entry, "Disabled", isDisabled_);
        // Comes after the stored state, so an override already finds it restored.
        ReadSettings();
        // The timer is found by name: `event_clover` uses `event_clover_timer`.
        timer_ = Container::Get<ITimersScheduler>()->GetOrCreateTimer(name + "_timer");
        return true;
    } catch (const std::exception& error) {
        log_->Error("'{}': {}", name, error.what());
        return false;
    }
}

// For the event `event_clover` and the file `settings`, reads `game_events/event_clover/settings`.
// The exception for an unreadable script ends in Initialize's log if ReadSettings is the caller.
std::unique_ptr<LuaScriptHelper> GameEventInfo::ReadScript(const char* file) const {
    auto script = std::make_unique<LuaScriptHelper>(fmt::format("game_events/{}/{}", name_, file));
    if (!script->LuaObject) throw std::runtime_error(fmt::format("The script {} can't be read", file));
    return script;
}

// Throws instead of returning null, so callers can use the table without a check.
std::shared_ptr<LuaTable> TableOf(const Value& value) {
    auto table = value.To<std::shared_ptr<LuaTable>>();
    return table ? table : throw std::runtime_error("The script lacks a table");
}

// Attaches the listeners first, then settles what the restored state and the timer say about the
// time since the last session.
void GameEventInfo::CatchUp() {
    timer_->OnFinish().AddListener({*this, &GameEventInfo::OnTimerFinish});
    Board().OnEndlessModeChanged.Add(*this, &GameEventInfo::OnEndlessModeChanged);
    // True if the timer should be measuring a run now: after the start, or from the offer on for
    // events that count from there.
    const bool runs = state_ == EventState::Started || (state_ == EventState::Active && StartsTimerWhenOffered());
    // The time ran out with no listener attached, so the end is handled here as if the timer had
    // just fired.
    if (runs && HasTimeLimit() && !timer_->IsActive()) return OnTimerFinish();
    // An offer whose time only begins with Start needs no timer.
    if (!runs && state_ == EventState::Active) timer_->Stop();
    // Treats the present mode as a change, in case endless mode is on while a restored event
    // doesn't allow it.
    if (state_ != EventState::Inactive) OnEndlessModeChanged(Board().EndlessModeFlag());
}

// --- State

bool GameEventInfo::IsAvailable() const {
    // isEnding_ bars the event from the end of a run until the next frame, even though its state
    // is Inactive by then.
    return !isDisabled_ && !isEnding_ && (AvailableInEndlessMode() || !Board().EndlessModeFlag());
}

TimeSpan GameEventInfo::CurTime() const {
    // Before the start this is the full duration, as it is for a run without a time limit.
    return state_ == EventState::Started && HasTimeLimit() ? timer_->GetTimeRemains() : Duration();
}

void GameEventInfo::MarkAsViewed() {
    if (!isNew_) return log_->Error("Game event '{}' already marked as viewed!", name_);
    isNew_ = false;
    Store();
}

std::optional<std::string> GameEventInfo::GetCustomContent(const std::string& key) const {
    // Missing data and an unknown key give the same empty result; stored empty text is still a
    // value.
    if (!customData_ || !customData_->contains(key)) return {};
    return customData_->at(key);
}

// Replaces what the key held and saves the whole event at once. The content lasts until the next
// Activate, which clears it.
void GameEventInfo::SetCustomContent(const std::string& key, const std::string& content) {
    if (!customData_) customData_.emplace();
    (*customData_)[key] = content;
    Store();
}

void GameEventInfo::Store() {
    Json json = Json::Parse(ToJson(*this));
    if (customData_) json.Set("_customData", Json::Parse(ToJson(*customData_)));
    // The first save adds the row, later ones overwrite it; the exchange sets the flag in the same
    // step.
    const char* query = std::exchange(isStored_, true) ? "GameEventSetData" : "GameEventAdd";
    DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery(query, name_, json.ToText()));
}

// Lets the derived class fit its progress before saving, so that the stored values and those the
// listeners read are already adjusted.
void GameEventInfo::StoreProgress() {
    FitProgress();
    Store();
    AfterCommit([this] { OnProgressSet.Raise(); }, &OnProgressSet);
}

// --- Lifecycle

void GameEventInfo::Activate() {
    if (state_ != EventState::Inactive) return LogStateError("Activate");
    // State, timer and stored row change together in this unit of work, and the calls to the
    // outside wait for its commit.
    db::UnitOfWork work(Connection());
    state_ = EventState::Active;
    activations_++;
    isNew_ = true;
    // Custom content belongs to one activation, so a new one starts without any.
    customData_.reset();
    // The timer may still be counting the pause after the last run.
    timer_->Stop();
    // Called after the reset and before Store, so what the override changes is saved in the same
    // write.
    OnActivate();
    if (StartsTimerWhenOffered()) RunTimer(Duration());
    Store();
    AfterCommit([this] { OnActivated(); });
    Send(AnalyticsEvent("game_event_activate"));
    work.CommitOrRestart();
}

// Returns false in the wrong state, if OnStarting refuses or if the commit fails. OnStarting still
// sees the state Active and the old number of starts.
bool GameEventInfo::Start() {
    if (state_ != EventState::Active) {
        LogStateError("Start");
        return false;
    }
    db::UnitOfWork work(Connection());
    if (!OnStarting()) {
        work.CommitOrRestart();  // a rollback would restart the game
        return false;
    }
    state_ = EventState::Started;
    starts_++;
    finishTicks_ = (Now() + Duration()).ticks;
    // RunTimer starts over: an event timed from its offer gets its full duration again, to match
    // finishTicks_.
    if (HasTimeLimit()) RunTimer(Duration());
    Store();
    AfterCommit([this] { OnStarted(); });
    Send(AnalyticsEvent("game_event_start"));
    return work.Commit();
}

// Ends a run or an offer. OnTimerFinish passes ByTime; the reason decides the completion count,
// the finish time and the pause.
void GameEventInfo::Finish(EventEnd end) {
    db::UnitOfWork work(Connection());
    // A reward that can't be granted must not keep the run from ending, or every start of the game would fail at it
    // again.
    try {
        // An offer that lapses without a start grants nothing. The state is still Started while
        // the rewards are granted.
        if (state_ == EventState::Started) GrantRewards(end);
    } catch (const std::exception& error) {
        log_->Error("'{}': not all rewards of the run could be granted: {}", name_, error.what());
    }
    state_ = EventState::Inactive;
    wasCompleted_ = end == EventEnd::Completed;
    if (wasCompleted_) completions_++;
    // After ByTime the time planned by Start stays. If a run due at 10:00 is only noticed at
    // 12:00, its finish time is still 10:00.
    if (end != EventEnd::ByTime) finishTicks_ = Now().ticks;
    const TimeSpan pause = PauseAfter(end);
    timer_->Stop();
    // When the pause is over, OnTimerFinish finds the state Inactive and checks the availability
    // again. Without a pause the timer stays stopped.
    if (pause.ticks > 0) RunTimer(pause);
    Store();
    // Cleared by CheckAvailabilityInNextFrame, which NotifyEnd launches after the commit.
    isEnding_ = true;
    AfterCommit([this, end] { NotifyEnd(end); });
    work.CommitOrRestart();
}

void GameEventInfo::NotifyEnd(EventEnd end) {
    // Launched first, but it waits for the next frame, so OnRunEnded and the OnFinish listeners
    // are done before the event can be offered again.
    CheckAvailabilityInNextFrame().RunDetached();
    AnalyticsEvent event("game_event_finish");
    Send(event.AddMetric("entity_value", static_cast<int>(end)));
    // The event's own follow-up comes before the listeners', so they find it already done.
    OnRunEnded(end);
    OnFinish.Raise(*this, end == EventEnd::Completed);
}

Task<> GameEventInfo::CheckAvailabilityInNextFrame() {
    co_await NextFrame();
    isEnding_ = false;
    CheckEventAvailability();
}

void GameEventInfo::RunTimer(TimeSpan time) {
    timer_->Stop();
    // Whole seconds, at least 1 and at most what an int holds: 90.7 seconds become 90, and 0.4
    // become 1.
    timer_->Start(static_cast<int>(std::clamp<int64_t>(time.ticks / TimeSpan::TicksPerSecond, 1, INT32_MAX)));
}

void GameEventInfo::OnTimerFinish() {
    // In this state the timer was measuring the pause, not a run.
    if (state_ == EventState::Inactive) return CheckEventAvailability();
    Finish(EventEnd::ByTime);
    // Raised after Finish, so listeners find the state already Inactive.
    AfterCommit([this] { TimerFinishEvent.Raise(); });
}

void GameEventInfo::OnEndlessModeChanged(bool isEndless) {
    // Switching endless mode on ends an offer as well as a run; switching it off does nothing
    // here.
    if (isEndless && !AvailableInEndlessMode() && state_ != EventState::Inactive) Stop();
}

void GameEventInfo::CheckEventAvailability() {
    // Several paths lead here, so the state is checked again: an event that is offered or running
    // isn't announced.
    if (state_ != EventState::Inactive || !IsAvailable()) return;
    AfterCommit([this] { OnBecameAvailable.Raise(*this); }, &OnBecameAvailable);
}

// The base only logs an error if the event isn't running; derived classes add the real reaction.
void GameEventInfo::OnMainButtonClickAction() { (void)IsStarted("OnMainButtonClickAction"); }

void GameEventInfo::OnGuestPays(Vector2 from) {
    // The exchange clears the flag before the listeners run, so one pending display is shown once,
    // however often this is called.
    if (std::exchange(isDisplayPending_, false)) OnEarningsThrown.Raise(from);
}

// --- For derived classes

bool GameEventInfo::IsStarted(const char* method) const {
    if (state_ != EventState::Started) LogStateError(method);
    return state_ == EventState::Started;
}

void GameEventInfo::LogStateError(const char* method) const {
    log_->Error("{}(): Game event '{}' has '{}' state!", method, name_,
                EnumerationText(typeOf<EventState>, static_cast<int>(state_)));
}

// Adds the event's identity and the derived class's attributes, then holds the entry back until
// the commit.
void GameEventInfo::Send(AnalyticsEvent event) {
    event.AddAttribute("entity_name", AnalyticsId());
    AddCustomAnalytics(event);
    SendAfterCommit(std::move(event));
}

void GameEventInfo::SendWaypoint(int number) {
    AnalyticsEvent event("game_event_waypoint");
    Send(event.AddMetric("entity_value", number));
}

static void DescribeInterface() {
    Enumeration<EventState> state("DeduzUrazod.GameEvents.EventState");
    // LogStateError prints these names.
    state.value("Inactive", EventState::Inactive);
    state.value("Active", EventState::Active);
    state.value("Started", EventState::Started);

    Class<IGameEventInfo> interface("Game.GameEvents.IGameEventInfo");
    interface.property("Name", &IGameEventInfo::Name);
    interface.property("Type", &IGameEventInfo::Type);
    interface.property("State", &IGameEventInfo::State);
    // Scripts recognise tournaments by this property, which is nil for all other events.
    interface.property("GameEvent", +[](IGameEventInfo&) { return Ref<IGameEventInfo>(); });
    interface.property("Duration", &IGameEventInfo::Duration);
    interface.property("CurTime", &IGameEventInfo::CurTime);
    interface.method("OnMainButtonClickAction", &IGameEventInfo::OnMainButtonClickAction);
    interface.field("OnBecameAvailable", &IGameEventInfo::OnBecameAvailable);
    interface.field("OnFinish", &IGameEventInfo::OnFinish);
    interface.property("TimerUpdateEvent", &IGameEventInfo::TimerUpdateEvent);
    interface.field("TimerFinishEvent", &IGameEventInfo::TimerFinishEvent);
}

// Setter for the properties below that saves at once. As the member is a template argument, each
// field gets a plain function of its own, such as the one for finishTicks_ behind FinishTime.
template <auto member, class T>
void GameEventInfo::Set(T value) {
    this->*member = value;
    Store();
}

void GameEventInfo::Describe() {
    DescribeInterface();
    Class<GameEventInfo> c("Game.GameEvents.GameEventInfo");
    c.bases<IGameEventInfo>();
    c.jsonAll();
    // The json names are the keys in the stored text; after a renaming, values saved under the old
    // key would no longer be found.
    c.field("_state", &GameEventInfo::state_).json("_state").hidden();
    c.field("_activateN", &GameEventInfo::activations_).json("_activateN").hidden();
    c.field("_startN", &GameEventInfo::starts_).json("_startN").hidden();
    c.field("_finishN", &GameEventInfo::completions_).json("_finishN").hidden();
    c.field("_new", &GameEventInfo::isNew_).json("_new").hidden();
    c.field("_ltCompleted", &GameEventInfo::wasCompleted_).json("_ltCompleted").hidden();
    c.field("_fTime", &GameEventInfo::finishTicks_).json("_fTime").hidden();
    using Info = GameEventInfo;
    // Readable without side effects, while each assignment through these properties writes the
    // event to the database.
    c.property("ActivationNumber", +[](const Info& event) { return event.activations_; },
               &Info::Set<&Info::activations_, int>);
    c.property("StartsNumber", +[](const Info& event) { return event.starts_; }, &Info::Set<&Info::starts_, int>);
    c.property("CompletionNumber", &Info::CompletionNumber, &Info::Set<&Info::completions_, int>);
    c.property("IsNew", &Info::IsNew, &Info::Set<&Info::isNew_, bool>);
    c.property("IsCompletedLastTime", &Info::IsCompletedLastTime, &Info::Set<&Info::wasCompleted_, bool>);
    c.field("Single", &GameEventInfo::Single);
    c.field("CoolDown", &GameEventInfo::CoolDown);
    // Applies to runs that begin from now on.
    c.property("Duration", &GameEventInfo::Duration, &GameEventInfo::SetDuration);
    c.property("FinishTime", &Info::FinishTime,
               +[](Info& event, DateTime time) { event.Set<&Info::finishTicks_>(time.ticks); });
    c.property("AnalyticsId", &GameEventInfo::AnalyticsId);
    c.property("ClosingWindow", &GameEventInfo::ClosingWindow);
    c.field("Disabled", &GameEventInfo::isDisabled_);  // until the game is restarted
    c.property("IsAvailable", &GameEventInfo::IsAvailable);
    c.method("MarkAsViewed", &GameEventInfo::MarkAsViewed);
    c.method("Activate", &GameEventInfo::Activate);
    c.method("Start", &GameEventInfo::Start);
    c.method("Stop", &GameEventInfo::Stop);
    c.method("Complete", &GameEventInfo::Complete);
    c.method("GetCustomContent", &GameEventInfo::GetCustomContent);
    c.method("SetCustomContent", &GameEventInfo::SetCustomContent);
}

}  // namespace Game::GameEvents
