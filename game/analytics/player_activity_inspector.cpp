/*
 * Measures play time, items and spent diamonds, once for the current week and once for each named
 * counter. Time is added as the span from a marker, countedTo, to now, after which the marker
 * moves on. Update does this when the focus is lost, when a rate of the weekly counter is asked
 * for and on Dispose. When the focus returns, the marker moves without adding anything, which
 * leaves out the time away. A weekly timer reports and resets the common figures but leaves the
 * named counters alone. Both sets are stored after changes, while the session's figures live only
 * in memory.
 */
#include "game/analytics/player_activity_inspector.h"

#include "engine/core/analytics.h"
#include "engine/core/app_main.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "engine/time/session_manager.h"
#include "engine/time/timers_scheduler.h"
#include "game/economy/player_game.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/description.h"

namespace Game {

namespace {

const VortaLog log = LogManager::GetLogger("PlayerActivityInspector");
constexpr int week = 604800;  // seconds

// For 3600 seconds and 12 items this gives 300. The division is done in float, so that zero items
// after some play give infinity, where an integer division would be undefined.
float Rate(TimeSpan time, int items) { return static_cast<float>(time.TotalSeconds()) / static_cast<float>(items); }

// Serves both kinds of counter. The id tells them apart: "common" for the weekly one, otherwise
// the counter's name.
AnalyticsEvent ActivityEvent(const std::string& id, DateTime start, TimeSpan playTime, int items) {
    AnalyticsEvent event("player_activity_info");
    event.AddAttribute("entity_id", id);
    event.AddMetric("start_time", static_cast<double>(start.UnixSeconds()));
    event.AddMetric("play_time", playTime.TotalSeconds());
    return event.AddMetric("total_items", items);
}

// Two items of level 4 count as 2 << 3 = 16. A level of 0 or below counts like level 1, and one
// above 30 like level 30, because a negative or too large shift would be undefined.
int Weight(const GivenItems& items) {
    constexpr int maxLevel = 30;  // limits the shift, whatever the content says
    return items.count << std::clamp(items.level - 1, 0, maxLevel - 1);
}

// Reads an item of a script. The classes of items belong to later modules, so their members are found by name.
GivenItems ReadItem(const Value& item) {
    if (item.GetType().kind != Kind::Pointer || item.IsNothing())
        throw BadValue("a board item is expected, not " + item.TypeName());
    const ObjectRef object = WholeObject(item.GetType().pointer->get(item.Address()));
    const auto read = [&](const char* name) { return GetMember(*object.type, object.address, name).To<int>(); };
    // The description may be missing, so it is checked before the search. An item whose class has
    // no "Count" stands for a single one.
    const bool hasCount = object.type->description && !object.type->description->Find("Count").empty();
    return {.level = read("Level"), .count = hasCount ? read("Count") : 1};
}

}  // namespace

// --- Custom counter

void PlayerCustomActivityInspector::Count(DateTime now) {
    // If the clock is behind the marker, nothing changes, so no stretch is counted twice. With a
    // marker at 10:00, a call at 9:50 does nothing and one at 10:05 adds five minutes.
    if (now < countedTo_) return;
    playTime_ = playTime_ + (now - countedTo_);
    countedTo_ = now;
}

// Taking the later of the two keeps the marker from moving back, which would let Count add the
// same stretch again.
void PlayerCustomActivityInspector::Skip(DateTime now) { countedTo_ = std::max(countedTo_, now); }

float PlayerCustomActivityInspector::GetItemsRate() {
    // Brings this counter up to date by itself, without the owner's Update, so the change must be
    // stored here through save.
    Count(TheEnvironment().UtcNow());
    save();
    return Rate(playTime_, items_);
}

// Being const, it reports the play time as last counted. The time since then is missing until
// Update or GetItemsRate adds it.
void PlayerCustomActivityInspector::SendAnalytics() const {
    if (!Container::Find<IAnalyticsManager>())
        return log.Error("PlayerCustomActivityInspector: 'IAnalyticsManager' not found!");
    SendAfterCommit(ActivityEvent(name_, start_, playTime_, items_));
}

// --- Weekly counter

PlayerActivityInspector::PlayerActivityInspector()
    : common_(InGlobalValue("player_activity_inspector")), inspectors_(InGlobalValue("player_activity_custom")) {
    const DateTime now = TheEnvironment().UtcNow();
    // A default start means that nothing was stored yet, so the first week begins now.
    if (common_->start == DateTime()) {
        common_->start = now;
        common_.Save();
    }
    common_->countedTo = std::max(common_->countedTo, now);  // the time while the game was closed doesn't count
    for (const auto& inspector : *inspectors_) {
        // The callback isn't part of the stored JSON, so each loaded counter needs it again before
        // GetItemsRate can be called.
        inspector->save = {*this, [this] { inspectors_.Save(); }};
        inspector->Skip(now);
    }
    Container::Get<IAppMain>()->OnApplicationFocusEvent().AddListener({*this, &PlayerActivityInspector::OnFocus});
    Container::Get<ISessionManager>()->OnNewSession().AddListener({*this, &PlayerActivityInspector::OnNewSession});
    Container::Get<IPlayerGame>()->OnCurrencyChanged.Add(*this, &PlayerActivityInspector::OnCurrency);
    // Comes after start is set, since it may send a report at once.
    BeginWeek();
}

void PlayerActivityInspector::Dispose() {
    // If the focus was already lost, OnFocus has counted the time. The exchange also makes a
    // second call do nothing.
    if (std::exchange(hasFocus_, false)) Update();
}

// However many weeks the game was closed, there is only one report.
void PlayerActivityInspector::BeginWeek() {
    const auto timer =
        Container::Get<ITimersScheduler>()->GetOrCreateTimer("player_activity_inspector", "", week, true);
    timer->OnFinish().AddListener({*this, &PlayerActivityInspector::Report});
    // An idle timer is started. One that ran out before the listener was added is made up for
    // here: a count of 3 leads to a single report, just as a count of 1 does. A timer that is
    // still running needs nothing.
    if (!timer->IsActive())
        timer->Start(week);
    else if (timer->GetAndResetDefaultHandlerCallsCount() > 0)
        Report();
}

void PlayerActivityInspector::Report() {
    if (Container::Find<IAnalyticsManager>()) {
        AnalyticsEvent event = ActivityEvent("common", common_->start, common_->playTime, common_->items);
        // The value is 1 if the clock was set back at some time in the reported week, which marks
        // its play time as doubtful.
        SendAfterCommit(event.AddMetric("entity_value", common_->hasJumped ? 1 : 0));
    } else {
        log.Error("'IAnalyticsManager' not found!");
    }
    // The new week begins whether or not the old one could be sent. The items and the jump flag
    // aren't named below and so return to their defaults, 0 and false.
    const DateTime now = TheEnvironment().UtcNow();
    *common_ = {.start = now, .playTime = {}, .countedTo = now, .largestJump = {}};
    common_.Save();
}

// Nothing counts while the clock is behind the time that was already counted.
void PlayerActivityInspector::Update() {
    const DateTime now = TheEnvironment().UtcNow();
    const TimeSpan passed = now - common_->countedTo;
    if (passed < TimeSpan()) {
        // Both values are negative or zero here, so this skips jumps no deeper than the one
        // already noted. With a marker at 10:00, a call at 9:50 logs a warning, one at 9:55
        // returns quietly, and one at 9:40 logs again.
        if (passed >= common_->largestJump) return;
        common_->largestJump = passed;
        common_->hasJumped = true;
        common_.Save();
        return log.Warning("Time manipulation detected. Previous time: {}, current time: {}",
                           common_->countedTo.ToText(), now.ToText());
    }
    sessionTime_ = sessionTime_ + passed;
    common_->playTime = common_->playTime + passed;
    common_->countedTo = now;
    // The clock has caught up, so another setback will be logged anew. hasJumped stays set until
    // the weekly report.
    common_->largestJump = {};
    common_.Save();
    // Each counter measures from its own marker, so one that was created a minute ago gets one
    // minute, not the whole span.
    for (const auto& inspector : *inspectors_) inspector->Count(now);
    inspectors_.Save();
}

void PlayerActivityInspector::OnFocus(bool hasFocus) {
    hasFocus_ = hasFocus;
    const DateTime now = TheEnvironment().UtcNow();
    // Losing the focus ends a stretch of play, which is counted now.
    if (!hasFocus) return Update();
    for (const auto& inspector : *inspectors_) inspector->Skip(now);
    inspectors_.Save();
    // With the clock behind, the marker must stay where it is. Update then adds no time and only
    // notes the jump.
    if (now < common_->countedTo) return Update();
    // The time away is dropped by moving the marker. This isn't saved, as the constructor moves
    // the marker forward again after a restart.
    common_->countedTo = now;
}

void PlayerActivityInspector::OnNewSession() {
    sessionItems_ = 0;
    sessionTime_ = {};
}

void PlayerActivityInspector::OnCurrency(CurrencyType currency, int64_t before, int64_t now) {
    // Only a falling balance of diamonds is spending: from 500 to 450 adds 50 to each counter,
    // while a gain is ignored.
    if (currency != CurrencyType::Diamonds || now >= before || inspectors_->empty()) return;
    for (const auto& inspector : *inspectors_) inspector->AddSpentDiamonds(before - now);
    inspectors_.Save();
}

void PlayerActivityInspector::ReportTaskComplete(const std::vector<GivenItems>& items) {
    int sum = 0;
    for (const GivenItems& given : items) sum += Weight(given);
    // The same sum goes to the session, the week and each named counter. Two items of level 3 and
    // one of level 1 give 8 + 1 = 9. Play time isn't touched and waits for the next Update.
    sessionItems_ += sum;
    common_->items += sum;
    common_.Save();
    if (inspectors_->empty()) return;
    for (const auto& inspector : *inspectors_) inspector->AddItems(sum);
    inspectors_.Save();
}

float PlayerActivityInspector::GetTotalItemsRate() {
    // Without this, the time since the last change of focus would be missing from the rate.
    Update();
    return Rate(common_->playTime, common_->items);
}

float PlayerActivityInspector::GetSessionItemsRate() {
    Update();
    return Rate(sessionTime_, sessionItems_);
}

// The name identifies a counter, since CreateInspector refuses one that is taken.
std::shared_ptr<PlayerCustomActivityInspector> PlayerActivityInspector::Find(const std::string& name) const {
    const auto found = std::ranges::find(*inspectors_, name, &PlayerCustomActivityInspector::Name);
    return found == inspectors_->end() ? nullptr : *found;
}

std::shared_ptr<IPlayerCustomActivityInspector> PlayerActivityInspector::GetInspector(const std::string& name,
                                                                                      bool createIfMissing) {
    if (auto found = Find(name)) return found;
    if (createIfMissing) return CreateInspector(name);
    log.Error("Invalid inspector name '{}'!", name);
    return nullptr;
}

std::shared_ptr<IPlayerCustomActivityInspector> PlayerActivityInspector::CreateInspector(const std::string& name) {
    if (Find(name)) {
        log.Error("Ispector with name '{}' already exist!", name);
        return nullptr;
    }
    auto inspector = std::make_shared<PlayerCustomActivityInspector>(name, TheEnvironment().UtcNow());
    // Must be set before the counter is handed out, because GetItemsRate calls it.
    inspector->save = {*this, [this] { inspectors_.Save(); }};
    // The list and the caller share one object, so the caller sees what is counted later.
    inspectors_->push_back(inspector);
    inspectors_.Save();
    return inspector;
}

void PlayerActivityInspector::ReleaseInspector(const std::shared_ptr<IPlayerCustomActivityInspector>& inspector) {
    if (!inspector) return;
    // Compares the objects, not their names. A released counter stays valid for those who hold it,
    // but Update, items and spending no longer reach it, and it is no longer stored.
    if (std::erase(*inspectors_, inspector) == 0) return log.Error("Unknown inspector '{}'!", inspector->Name());
    inspectors_.Save();
}

void PlayerCustomActivityInspector::Describe() {
    using Self = PlayerCustomActivityInspector;
    using Counter = IPlayerCustomActivityInspector;
    Class<Counter> interface("Game.IPlayerCustomActivityInspector");
    interface.property("Name", &Counter::Name);
    interface.property("StartTime", &Counter::StartTime);
    interface.property("PlayTime", &Counter::PlayTime);
    interface.property("SpentDiamonds", &Counter::SpentDiamonds);
    interface.method("GetItemsRate", &Counter::GetItemsRate);
    interface.method("SendAnalytics", &Counter::SendAnalytics);
    Class<Self> c("Game.PlayerCustomActivityInspector");
    c.bases<IPlayerCustomActivityInspector>();
    c.jsonAll();
    // The short names are the keys of the stored JSON. Renaming one would leave the values that
    // players already have unread.
    c.field("name", &Self::name_).hidden().json("nm");
    c.field("start", &Self::start_).hidden().json("st");
    c.field("playTime", &Self::playTime_).hidden().json("plt");
    c.field("spentDiamonds", &Self::spentDiamonds_).hidden().json("dm");
    c.field("countedTo", &Self::countedTo_).hidden().json("prt");
    c.field("items", &Self::items_).hidden().json("ti");
}

void PlayerActivityInspector::Describe() {
    PlayerCustomActivityInspector::Describe();
    Class<Common> common("Game.PlayerActivity");
    common.jsonAll();
    common.field("start", &Common::start).json("startt");
    common.field("playTime", &Common::playTime).json("totalt");
    common.field("items", &Common::items).json("totali");
    common.field("countedTo", &Common::countedTo).json("prevt");
    common.field("largestJump", &Common::largestJump).json("invt");
    common.field("hasJumped", &Common::hasJumped).json("invtf").unlessZero();

    using Activity = IPlayerActivityInspector;
    Class<Activity> interface("Game.IPlayerActivityInspector");
    interface.property("StartTime", &Activity::StartTime);
    interface.property("TotalPlayTime", &Activity::TotalPlayTime);
    interface.property("TotalItems", &Activity::TotalItems);
    interface.property("SessionItems", &Activity::SessionItems);
    interface.method("GetTotalItemsRate", &Activity::GetTotalItemsRate);
    interface.method("GetSessionItemsRate", &Activity::GetSessionItemsRate);
    // Scripts pass items as untyped values. All of them are converted before the call, so one bad
    // item throws before anything is counted.
    interface.method("ReportTaskComplete", +[](Activity& activity, const std::vector<Value>& items) {
        std::vector<GivenItems> given;
        std::ranges::transform(items, std::back_inserter(given), ReadItem);
        activity.ReportTaskComplete(given);
    });
    interface.method("GetInspector", &Activity::GetInspector);
    interface.method("CreateInspector", &Activity::CreateInspector);
    interface.method("ReleaseInspector", &Activity::ReleaseInspector);
    Class<PlayerActivityInspector> c("Game.PlayerActivityInspector");
    c.bases<IPlayerActivityInspector>();
    c.constructor<>();
}

}  // namespace Game
