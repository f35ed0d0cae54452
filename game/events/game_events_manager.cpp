/*
 * Builds the event objects from a config script, then lets a second script decide when one is
 * offered. Initialize() creates the events, lets them catch up, drops those that failed, attaches
 * listeners and only then loads the deciding script. From there on, an event that becomes
 * available or ends leads to Update(), in which the script may call back ActivateEvent(). Lookups
 * and currency methods share one list, events_. Whether an event is active is a question to the
 * script, while the currency methods go by State().
 */
#include "game/events/game_events_manager.h"

#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "game/events/game_event_info.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::GameEvents {
namespace {

const VortaLog log = LogManager::GetLogger("GameEventsManager");

// The kinds of events. Scripts refer to them by name; the class of GoldenPass is GameEventGoldenPassInfo.
enum class GameEventId {};
// The position in this array is the value that Describe() registers. ReadConfig() turns the value
// back into text for MakeEvent(): "GoldenPass" is 4, then "GoldenPass" again, and ends as
// Game.GameEvents.GameEventGoldenPassInfo. A new kind needs an entry here and a described class of
// that name.
constexpr const char* eventIds[] = {"PiggyBank",  "CollectRewards",  "EndgameTournament", "EndgameTournamentB",
                                    "GoldenPass", "RewardsMarathon", "MergeTournament",   "MergeMiner",
                                    "BoardGame",  "AdsMarathon"};

// Finds the class by name, since it may belong to a module that depends on this one. Throws if there is none.
std::shared_ptr<GameEventInfo> MakeEvent(const std::string& id) {
    const std::string name = fmt::format("Game.GameEvents.GameEvent{}Info", id);
    const Type* type = FindType(name);
    GameEventInfo* event = type ? NewObject<GameEventInfo>(*type) : nullptr;
    if (!event) throw std::invalid_argument("No event class is described as " + name);
    // Shares ownership with what WrapOwner() returns, but points to the event itself.
    return std::shared_ptr<GameEventInfo>(WrapOwner(event), event);
}

// Compares with the flags, not with 0, so that one shared flag isn't enough: a type of 6 matches
// 2, but not 3, since 6 & 3 is 2. Flags of 0 match any event.
bool HasAll(const IGameEventInfo& event, GameEventType flags) {
    return (static_cast<int>(event.Type()) & static_cast<int>(flags)) == static_cast<int>(flags);
}
std::shared_ptr<IGameEventInfo> FirstWith(GameEventType flags, const IGameEventsManager::Events& events) {
    const auto found = std::ranges::find_if(events, [&](const auto& event) { return HasAll(*event, flags); });
    return found == events.end() ? nullptr : *found;
}

}  // namespace

// --- Lookup

std::shared_ptr<IGameEventInfo> IGameEventsManager::GetEvent(GameEventType flags) const {
    return FirstWith(flags, RegisteredGameEvents());
}
IGameEventsManager::Events IGameEventsManager::GetActiveEvents(GameEventType flags) const {
    Events events = ActiveEvents();
    std::erase_if(events, [flags](const auto& event) { return !HasAll(*event, flags); });
    return events;
}
std::shared_ptr<IGameEventInfo> IGameEventsManager::GetActiveEvent(GameEventType flags) const {
    return FirstWith(flags, ActiveEvents());
}
// A known event that isn't active gives null without a log. For an unknown name, GetEvent() logs
// the error and returns null, which isn't in the active list either.
std::shared_ptr<IGameEventInfo> IGameEventsManager::GetActiveEvent(const std::string& name) const {
    const auto event = GetEvent(name);
    const auto active = ActiveEvents();
    return std::ranges::find(active, event) != active.end() ? event : nullptr;
}

void IGameEventsManager::LogWrongType(GameEventType flags, const std::string& type) {
    log.Error("Couldn't cast event with flags '{}' to '{}'!", static_cast<int>(flags), type);
}

std::shared_ptr<IGameEventInfo> GameEventsManager::GetEvent(const std::string& name) const {
    for (const auto& event : events_)
        if (event->Name() == name) return event;
    log.Error("There is no event with name '{}'!", name);
    return nullptr;
}

// Asks the script about one event at a time. A call that fails counts as a no. Nothing is cached,
// so ActiveEvents() runs the script function once per event whenever it is called.
IGameEventsManager::Events GameEventsManager::FilterByScript(std::string_view function) const {
    Events found;
    for (const auto& event : events_) {
        bool isMatch = false;
        if (script_.CallCachedFunction(function, Into(isMatch), event) && isMatch) found.push_back(event);
    }
    return found;
}
IGameEventsManager::Events GameEventsManager::ActiveEvents() const { return FilterByScript("extern_IsEventActive"); }
IGameEventsManager::Events GameEventsManager::GetAvailableEvents() const {
    return FilterByScript("extern_IsEventAvailable");
}

// --- Lifecycle

// All events are created before the first one catches up, since a reward of one may be the currency of another. If
// their list can't be read there are no events, and their stored state is kept.
void GameEventsManager::Initialize() {
    try {
        // An exception ends the reading, but not the start. Events added before it stay in the
        // list and go through the steps below.
        ReadConfig();
    } catch (const std::exception& error) {
        log.Error(error);
    }
    Events failed;
    for (const auto& event : events_) {
        try {
            // The cast is valid because Add() puts nothing but GameEventInfo objects into the
            // list. Failures are removed after the loop, as erasing here would invalidate its
            // iterators.
            std::static_pointer_cast<GameEventInfo>(event)->CatchUp();
        } catch (const std::exception& error) {
            log.Error("'{}' is unavailable because it failed to start: {}", event->Name(), error.what());
            failed.push_back(event);
        }
    }
    std::erase_if(events_, [&](const auto& event) { return std::ranges::find(failed, event) != failed.end(); });
    // Listeners are added after catching up, so a run that ends in CatchUp() doesn't call Update()
    // before the script is loaded. OnEventsChanged comes before Update(), so its listeners learn
    // of the end before the script may offer the next event.
    for (const auto& event : events_) {
        event->OnBecameAvailable.Add(*this, [this](IGameEventInfo&) { Update(); });
        event->OnFinish.Add(*this, [this](IGameEventInfo&, bool) {
            OnEventsChanged.Raise();
            Update();
        });
    }
    // The order matters: the script finds the complete list of events when it is initialized,
    // OnScheduled() relies on what it set there, and the first decision comes last.
    script_.LoadScript("game_events/events_manager.lua", this);
    script_.CallCachedFunction("extern_OnInit");
    for (const auto& event : events_) std::static_pointer_cast<GameEventInfo>(event)->OnScheduled();
    Update();
}

void GameEventsManager::ReadConfig() {
    const LuaScriptHelper config("game_events/events_config.lua");
    if (!config.LuaObject) throw std::runtime_error("The list of events can't be read");
    const auto list = TableOf(config.LuaObject->Get("events"));
    // Lua lists count from 1, and the first index without a table ends the list: with entries 1, 2
    // and 4, the last one isn't read. An entry holds a name and a settings table. Without the
    // settings, TableOf() throws and ends the reading, while an entry whose Type can't be read is
    // just skipped.
    for (int i = 1; true; i++) {
        std::shared_ptr<LuaTable> event;
        if (!list->Get(i).TryTo(event) || !event) return;
        const auto settings = TableOf(event->Get(2));
        GameEventId id{};
        if (LuaScriptHelper::TryGetTableValue(*settings, "Type", id, true)) {
            Add(EnumerationText(typeOf<GameEventId>, static_cast<int>(id)), event->Get(1).To<std::string>(), settings);
        }
    }
}

void GameEventsManager::Add(const std::string& id, const std::string& name, const std::shared_ptr<LuaTable>& entry) {
    // Checked outside the try block below, so a duplicate stops ReadConfig() instead of being
    // skipped. The first event of that name stays. GetEvent() and the stored state both depend on
    // unique names.
    if (std::ranges::any_of(events_, [&](const auto& event) { return event->Name() == name; }))
        throw std::runtime_error("Duplicate event name '" + name + "'");
    try {
        const auto event = MakeEvent(id);
        if (!event->Initialize(name, entry)) return;
        events_.push_back(event);
        // A cast across to an unrelated base, which gives null for an event without a screen of
        // its own. The listener gets a plain reference, so it looks the event up by name to share
        // its ownership in current_.
        if (auto* own = dynamic_cast<IStandaloneGameEventInfo*>(event.get())) {
            own->OnOpenEvent.Add(*this, [this](IGameEventInfo& opened) { current_ = GetEvent(opened.Name()); });
            own->OnCloseEvent.Add(*this, [this](IGameEventInfo&) { current_ = nullptr; });
        }
    } catch (const std::exception& error) {
        log.Error("Couldn't create instance of the '{}' ('{}')! {}", id, name, error.what());
    }
}

void GameEventsManager::Dispose() {
    current_ = nullptr;
    events_.clear();
    script_.Dispose();
}

// The script stores when it last offered an event. Without the event itself, the next one would only come days later.
void GameEventsManager::Update() {
    db::UnitOfWork work(DataRequesterLocal::Connection());
    script_.CallCachedFunction("extern_Update");
    work.CommitOrRestart();
}

void GameEventsManager::ActivateEvent(const std::shared_ptr<GameEventInfo>& event) {
    event->Activate();
    // Announced after the commit, so listeners don't hear of an offer that wasn't stored. The
    // copied pointer keeps the event alive until then.
    AfterCommit([this, event] {
        OnEventActivate.Raise(*event);
        OnEventsChanged.Raise();
    });
}

// --- Event currencies

std::shared_ptr<IGameEventInfo> GameEventsManager::Find(const RewardItemGameEventCurrency& item) const {
    std::shared_ptr<IGameEventInfo> found;
    for (const auto& event : events_) {
        if (item.EventName.empty() ? !HasAll(*event, item.EventType) : event->Name() != item.EventName) continue;
        if (event->State() != EventState::Inactive) return event;
        if (!found) found = event;
    }
    return found;
}

std::string GameEventsManager::CurrencyIcon(const RewardItemGameEventCurrency& item) const {
    const auto event = Find(item);
    return event ? event->CurrencyIcon() : "";
}

bool GameEventsManager::IsOn(const RewardItemGameEventCurrency& item) const {
    const auto event = Find(item);
    return event && event->State() != EventState::Inactive;
}

// The amount is dropped without a log if the event is off or unknown. Being offered is enough to
// receive it; the run needn't have started.
void GameEventsManager::Receive(const RewardItemGameEventCurrency& item) {
    if (IsOn(item)) Find(item)->AddCurrency(item.Value);
}

namespace {

// The stored states of all events, for scripts and tools.
struct EventData {
    std::string Name, Data;
};
void DescribeGameEventDbAccess() {
    Class<EventData> row("DeduzUrazod.GameEvents.EventData");
    row.field("Name", &EventData::Name).column("name");
    row.field("Data", &EventData::Data).column("data");
    struct GameEventDbAccess {};
    Class<GameEventDbAccess> c("DeduzUrazod.GameEvents.GameEventDbAccess");
    c.staticMethod("GetData", +[](const std::string& eventName) {
        std::string data;
        const bool isStored = DataAccess::TryGetValue(QueriesHolder::GetQuery("GameEventGetData", eventName), data);
        return isStored ? std::optional(data) : std::nullopt;
    });
    c.staticMethod("AddEvent", +[](const std::string& eventName, const std::string& data) {
        DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("GameEventAdd", eventName, data));
    });
    // Like AddEvent, this only runs a query. The event objects hold their state in memory and
    // aren't told about the change here.
    c.staticMethod("SetData", +[](const std::string& eventName, const std::string& data) {
        DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("GameEventSetData", eventName, data));
    });
    c.staticMethod("GetAllFromGroup", +[] {
        const auto rows = DataRequesterLocal::ReadRows<EventData>(QueriesHolder::GetQuery("GameEventsGetAll"));
        return Shared(rows.value_or(std::vector<EventData>()));
    });
}

void DescribeEventCurrency() {
    using Item = RewardItemGameEventCurrency;
    Class<Item> c("Game.RewardItemGameEventCurrency");
    c.bases<IRewardItem>();
    c.jsonKind("ItemType", static_cast<int>(RewardItemType::GameEventCurrency));
    c.constructor<std::string, int>();
    c.constructor<GameEventType, int>();
    // These short keys are the format of the reward in JSON. Data written with them can't be read
    // once they are renamed.
    c.field("EventName", &Item::EventName).json("en");
    c.field("EventType", &Item::EventType).json("et");
    c.field("Value", &Item::Value).json("v").always();
    c.property("IconName", &Item::IconName);
    // Chooses between name and flags like Find(), but among the events that the script calls
    // active, and gives null if none of them matches.
    c.method("GetActiveGameEvent", +[](const Item& item, const IGameEventsManager& events) {
        return item.EventName.empty() ? events.GetActiveEvent(item.EventType) : events.GetActiveEvent(item.EventName);
    });
}

}  // namespace

void GameEventsManager::Describe() {
    DescribeGameEventDbAccess();
    DescribeEventCurrency();
    Enumeration<GameEventId> id("Game.GameEvents.GameEventId");
    for (int i = 0; i < std::ssize(eventIds); i++) id.value(eventIds[i], static_cast<GameEventId>(i));

    Class<IGameEventsManager> interface("Game.GameEvents.IGameEventsManager");
    interface.property("RegisteredGameEvents", &IGameEventsManager::RegisteredGameEvents);
    interface.property("ActiveEvents", &IGameEventsManager::ActiveEvents);
    interface.property("CurrentEventInfo", &IGameEventsManager::CurrentEventInfo);
    interface.field("OnEventActivate", &IGameEventsManager::OnEventActivate);
    using ByName = std::shared_ptr<IGameEventInfo>(const std::string&);
    using ByFlags = std::shared_ptr<IGameEventInfo>(GameEventType);
    interface.method<ByName>("GetEvent", &IGameEventsManager::GetEvent);
    interface.method<ByFlags>("GetEvent", &IGameEventsManager::GetEvent);
    interface.method("GetActiveEvents", +[](IGameEventsManager& events, std::optional<GameEventType> flags) {
        return flags ? events.GetActiveEvents(*flags) : events.ActiveEvents();
    });
    interface.method<ByName>("GetActiveEvent", &IGameEventsManager::GetActiveEvent);
    interface.method<ByFlags>("GetActiveEvent", &IGameEventsManager::GetActiveEvent);

    Class<IEventCurrencies> currencies("Game.IEventCurrencies");
    Class<GameEventsManager> c("Game.GameEvents.GameEventsManager");
    c.bases<IGameEventsManager, IEventCurrencies>();
    c.constructor<>();
    c.method("Initialize", &GameEventsManager::Initialize);
    c.method("GetAvailableEvents", &GameEventsManager::GetAvailableEvents);
    c.method("ActivateEvent", &GameEventsManager::ActivateEvent);
    c.method("Update", &GameEventsManager::Update).onlyThis();
    // A snapshot built at each access and sorted by name, unlike the lists, which keep the order
    // of the config. Names are unique, so no entry replaces another.
    c.property("eventsInfo", +[](const GameEventsManager& manager) {
        std::map<std::string, std::shared_ptr<IGameEventInfo>> byName;
        for (const auto& event : manager.RegisteredGameEvents()) byName[event->Name()] = event;
        return byName;
    }).onlyThis();
    c.method("GetEventTypeValues", +[](GameEventsManager&) {
        using enum GameEventType;
        return std::vector{Standalone, Independent, GrindInMainGame, EndgameTournament, Tournament};
    });
}

}  // namespace Game::GameEvents
