#include "game/merge_board/rules/board_item.h"

#include <bit>

#include "engine/logging/logger.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game::MergeGames {
namespace {
const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("UiBoardItem");
}

BoardItemState::BoardItemState(const MergeGameSettings& content, const BoardItem& item, std::string_view data) {
    if (!data.empty()) {
        try {
            FillFromJson(*this, data);
        } catch (const std::exception& error) {
            log.ErrorFormat("The state of {} can't be read and is reset: {}. {}", item.Key, data, error.what());
            *this = {};
            data = {};
        }
    }
    static_cast<BoardItem&>(*this) = item;
    Key = DataMapper::ToKey(Type, Level);
    FindSettings(content);
    if (data.empty() || Emitter.IsUsedUp()) ResetState();
}

std::optional<BoardItemState> BoardItemState::Load(const MergeGameSettings& content, std::string_view itemKey,
                                                   std::string_view data) {
    BoardItem item{.Key = std::string(itemKey)};
    if (!DataMapper::TryParseBoardItemKey(itemKey, item.Type, item.Level)) return {};
    if (!content.ValidateItem(item.Type, item.Level)) return {};
    return BoardItemState(content, item, data);
}

BoardItemState BoardItemState::Blocked(std::shared_ptr<const BlockerInfo> blocker) {
    BoardItemState state;
    state.Blocker = std::move(blocker);
    return state;
}

void BoardItemState::OpenBlocker(const MergeGameSettings& content) {
    if (!Blocker) return log.Error("AssignBlockerItemKey. Blocker info is null");
    const auto blocker = Blocker;
    *this = blocker->Item ? BoardItemState(content, *blocker->Item) : BoardItemState();
    if (IsActive()) SetLocked(true);
}

void BoardItemState::SetMergeTournamentReward(int value) {
    if (value < 1) return log.ErrorFormat("Invalid value! ({})", value);
    tournamentReward_ = value;
}

void BoardItemState::SetLevel(const MergeGameSettings& content, int level) {
    Level = level;
    Key = DataMapper::ToKey(Type, Level);
    TaskMark = false;
    FindSettings(content);
    ResetState();
}

void BoardItemState::FindSettings(const MergeGameSettings& content) {
    Settings = content.ChainItems.Find(Key);
    Emitter.settings_ = Settings ? Settings->Emitter : nullptr;
    Box.settings_ = Settings ? Settings->Box : nullptr;
    if (!Settings)
        log.ErrorFormat("RefreshKey. Settings for ket \"{}\" is not found", Key);
    else if (Settings->Emitter && Settings->Emitter->Cycles.empty())
        log.Error("GetCycle. Emitter cycles is empty");
}

void BoardItemState::ResetState() {
    Emitter.Reset();
    Box.Reset();
}

std::optional<BoardItem> ChooseItem(const std::vector<BoardItemCount>& list) {
    if (list.size() == 1) return list[0];
    std::vector<int> weights;
    for (const BoardItemCount& item : list) weights.push_back(item.Count);
    const int chosen = TheEnvironment().random.Weighted(weights);
    if (chosen < 0) return log.Error("GetDropItem. Generation error"), std::nullopt;
    return list[chosen];
}

RemainingTime RemainingTime::Of(int64_t start, int duration, int64_t now) {
    const int total = std::max(0, duration);
    const int passed = static_cast<int>(std::clamp<int64_t>(now - start, 0, total));
    return {total - passed, total > 0 ? static_cast<float>(passed) / static_cast<float>(total) : 1};
}

std::optional<RemainingTime> BubbleState::GetRemainingTime(int64_t now) const {
    if (Type == BubbleType::None) return {};
    return RemainingTime::Of(Start, Duration, now);
}

bool BoardItemState::CorrectTimes(int64_t now) {
    bool wasAhead = false;
    for (int64_t* time :
         {&Bubble.Start, &Emitter.firstDrop_, &Emitter.cycleStart_, &Emitter.emptySince_, &Box.unlockStart_}) {
        if (*time > now) {
            *time = now;
            wasAhead = true;
        }
    }
    return wasAhead;
}

std::optional<RemainingTime> BoardItemState::GetTimer(int64_t now) const {
    if (InBubble()) return Bubble.GetRemainingTime(now);
    if (Emitter.IsRecharging()) return Emitter.GetRemainingTime(now);
    return Box.IsBeingUnlocked() ? Box.GetRemainingTime(now) : std::nullopt;
}

bool BoardItemState::IsNeedSerialize() const {
    if (!IsActive()) return false;
    return InBubble() || IsLocked() || Emitter || Box || tournamentReward_ > 0;
}

std::optional<std::string> BoardItemState::GetData() const {
    if (!IsNeedSerialize()) return {};
    return ToJson(*this);
}

// Emitters and boxes store their counts under the same name. While an item is read, its settings aren't known yet.
int BoardItemState::ItemsCount() const {
    if (Emitter) return Emitter.itemsLeft_;
    return Box.IsStoryBox() ? Box.itemsTaken_ : Box.itemsLeft_;
}
void BoardItemState::SetItemsCount(int count) { Emitter.itemsLeft_ = Box.itemsTaken_ = Box.itemsLeft_ = count; }

// Only stored for older versions of the game, which read it.
static int CycleTimeForced(const BoardItemState& item) {
    const auto time = item.Emitter.GetRemainingTime(0);
    return time && time->Seconds == EmitterState::Unlimited ? time->Seconds : 0;
}

// Returns the pointer to a part's member, for describing it as the item's own.
template <class P, class M>
static M BoardItemState::* In(P BoardItemState::* part, M P::* member) {
    return std::bit_cast<M BoardItemState::*>(std::bit_cast<ptrdiff_t>(part) + std::bit_cast<ptrdiff_t>(member));
}

// Passes one of the item's timers to a script, whose function returns whether there is one.
template <auto part, auto get>
static bool RemainingTimeOf(const BoardItemState& item, int64_t timestamp, int& remainingTime, float& timerFill) {
    const std::optional<RemainingTime> timer = ((item.*part).*get)(timestamp);
    remainingTime = timer ? timer->Seconds : 0;
    timerFill = timer ? timer->Fill : 0;
    return timer.has_value();
}

void BoardItemState::Describe() {
    using Item = const BoardItemState;
    constexpr auto bubble = &BoardItemState::Bubble;
    constexpr auto emitter = &BoardItemState::Emitter;
    constexpr auto box = &BoardItemState::Box;
    Class<BoardItemState> c("Game.MergeGames.BoardItemState");
    c.bases<BoardItem>();
    c.field("locked", &BoardItemState::locked_).hidden().json("l");
    c.field("bubbleTimestamp", In(bubble, &BubbleState::Start)).hidden().json("bts");
    c.field("bubbleType", In(bubble, &BubbleState::Type)).hidden().json("bt");
    c.field("emitterStartTime", In(emitter, &EmitterState::firstDrop_)).hidden().json("est");
    c.field("emitterTimestamp", In(emitter, &EmitterState::cycleStart_)).hidden().json("et");
    c.property("itemsCount", &BoardItemState::ItemsCount, &BoardItemState::SetItemsCount).hidden().json("ic");
    c.field("emitterSubCycle", In(emitter, &EmitterState::cycle_)).hidden().json("esc");
    c.field("emitterLockTime", In(emitter, &EmitterState::emptySince_)).hidden().json("emlt");
    c.field("boxLocked", In(box, &BoxState::locked_)).hidden().json("bl");
    c.field("boxClosed", In(box, &BoxState::closed_)).hidden().json("bc");
    c.field("boxUnlockTimestamp", In(box, &BoxState::unlockStart_)).hidden().json("but");
    c.field("boxDayTask", In(box, &BoxState::storyDay_)).hidden().json("bdt");
    c.property("cycleTimeForced", CycleTimeForced).hidden().json("ctf");
    c.field("tournamentReward", &BoardItemState::tournamentReward_).hidden().json("mtr");
    c.property("IsActive", &BoardItemState::IsActive);
    c.property("Locked", &BoardItemState::IsLocked);
    c.property("BlockLevel", &BoardItemState::BlockLevel);
    c.property("MergeTournamentReward", &BoardItemState::MergeTournamentReward);
    c.property("HasMergeTournamentReward", +[](Item& item) { return item.tournamentReward_ > 0; });
    c.method("SetMergeTournamentReward", &BoardItemState::SetMergeTournamentReward);
    c.method("ResetMergeTournamentReward", &BoardItemState::ResetMergeTournamentReward);
    c.property("BubbleType", +[](Item& item) { return item.Bubble.Type; });
    c.property("InBubble", &BoardItemState::InBubble);
    c.method("TryGetBubbleRemainingTime", RemainingTimeOf<bubble, &BubbleState::GetRemainingTime>);
    c.property("EmitterType", +[](Item& item) { return item.Emitter.Type(); });
    c.property("EmitterStartTime", In(emitter, &EmitterState::firstDrop_));
    c.property("EmitterTimestamp", +[](Item& item) { return item.Emitter.CycleStart(); });
    c.property("EmitterItemsCount", &BoardItemState::ItemsCount);
    c.property("EmitterCycleStarted", +[](Item& item) { return item.Emitter.CycleStart() > 0; });
    c.property("EmitterLocked", +[](Item& item) { return item.Emitter.IsRecharging(); });
    c.method("GetEmitterCycle", +[](Item& item) {
        const EmitterCycle* cycle = item.Emitter.GetCycle();
        return cycle ? std::optional(*cycle) : std::nullopt;
    });
    c.method("TryGetCycleRemainingTime", RemainingTimeOf<emitter, &EmitterState::GetRemainingTime>);
    c.property("BoxLocked", +[](Item& item) { return item.Box.IsLocked(); });
    c.property("BoxClosed", +[](Item& item) { return item.Box.IsClosed(); });
    c.property("HasLockTime", +[](Item& item) { return item.Box.HasTimer(); });
    c.property("BoxTimerShown", +[](Item& item) { return item.Box.IsBeingUnlocked(); });
    c.property("BoxIsOpen", +[](Item& item) { return item.Box.IsOpen(); });
    c.property("BoxCanOpenAutomaticaly", +[](Item& item) { return item.Box.OpensAutomatically(); });
    c.method("GetBoxUnlockTime", +[](Item& item) { return item.Box.GetUnlockTime(); });
    c.method("TryGetBoxLockRemainingTime", RemainingTimeOf<box, &BoxState::GetRemainingTime>);
    c.property("Settings",
               +[](BoardItemState& item) { return std::const_pointer_cast<ChainItemSettings>(item.Settings); });
    c.property("Blocker", +[](BoardItemState& item) { return std::const_pointer_cast<BlockerInfo>(item.Blocker); });
    c.property("TaskMark", +[](BoardItemState& item) { return item.TaskMark; });
}

}  // namespace Game::MergeGames
