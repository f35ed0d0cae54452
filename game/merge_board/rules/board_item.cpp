#include "game/merge_board/rules/board_item.h"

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
    if (data.empty() || IsUsedUp()) ResetState();
    // The cycle may have had a time limit when the item was stored.
    const EmitterCycle* cycle = GetEmitterCycle();
    if (cycle && cycle->Time < 1 && itemsCount_ > 0) cycleTimeForced_ = INT32_MAX;
}

// Used-up emitters are never stored, but a content update may have reduced the cycles or made the emitter temporary.
bool BoardItemState::IsUsedUp() const {
    return EmitterType() == MergeGames::EmitterType::Temporary &&
           (!GetEmitterCycle() || (IsLastCycleOfTemporaryEmitter() && itemsCount_ < 1));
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
    if (!Settings)
        log.ErrorFormat("RefreshKey. Settings for ket \"{}\" is not found", Key);
    else if (Settings->Emitter && Settings->Emitter->Cycles.empty())
        log.Error("GetCycle. Emitter cycles is empty");
}

void BoardItemState::ResetState() {
    boxLocked_ = boxClosed_ = 0;
    if (EmitterType() != MergeGames::EmitterType::None) {
        cycleTimeForced_ = itemsCount_ = emitterSubCycle_ = 0;
        emitterLockTime_ = emitterTimestamp_ = 0;
        if (const EmitterCycle* first = GetCycle(0)) FillFrom(*first);
    } else if (Settings && Settings->Box) {
        boxLocked_ = HasLockTime();
        boxClosed_ = !HasLockTime() && Settings->Box->Closed;
        itemsCount_ = Settings->Box->ItemsCount;
    }
}

std::optional<BoardItem> BoardItemState::GetDropItem(const std::vector<BoardItemCount>& list) {
    if (list.size() == 1) return list[0];
    std::vector<int> weights;
    for (const BoardItemCount& item : list) weights.push_back(item.Count);
    const int chosen = TheEnvironment().random.Weighted(weights);
    if (chosen < 0) return log.Error("GetDropItem. Generation error"), std::nullopt;
    return list[chosen];
}

std::optional<RemainingTime> BoardItemState::GetBubbleRemainingTime(int64_t now) const {
    if (!InBubble()) return {};
    const int passed = static_cast<int>(std::clamp<int64_t>(now - bubbleTimestamp_, 0, BubbleTime));
    return RemainingTime{BubbleTime - passed, static_cast<float>(passed) / BubbleTime};
}

bool BoardItemState::CorrectTimes(int64_t now) {
    bool wasAhead = false;
    for (int64_t* time :
         {&bubbleTimestamp_, &emitterStartTime_, &emitterTimestamp_, &emitterLockTime_, &boxUnlockTimestamp_}) {
        if (*time > now) *time = now, wasAhead = true;
    }
    return wasAhead;
}

std::optional<RemainingTime> BoardItemState::GetTimer(int64_t now) const {
    if (InBubble()) return GetBubbleRemainingTime(now);
    if (EmitterLocked()) return GetCycleRemainingTime(now);
    return BoxTimerShown() ? GetBoxLockRemainingTime(now) : std::nullopt;
}

bool BoardItemState::IsNeedSerialize() const {
    if (!IsActive()) return false;
    return InBubble() || IsLocked() || EmitterType() != MergeGames::EmitterType::None || (Settings && Settings->Box) ||
           tournamentReward_ > 0;
}

std::optional<std::string> BoardItemState::GetData() const {
    if (!IsNeedSerialize()) return {};
    return ToJson(*this);
}

// Passes one of the item's timers to a script, whose function returns whether there is one.
template <auto get>
static bool RemainingTimeOf(const BoardItemState& item, int64_t timestamp, int& remainingTime, float& timerFill) {
    const std::optional<RemainingTime> timer = (item.*get)(timestamp);
    remainingTime = timer ? timer->Seconds : 0;
    timerFill = timer ? timer->Fill : 0;
    return timer.has_value();
}

void BoardItemState::Describe() {
    Class<BoardItemState> c("Game.MergeGames.BoardItemState");
    c.bases<BoardItem>();
    c.field("locked", &BoardItemState::locked_).hidden().json("l");
    c.field("bubbleTimestamp", &BoardItemState::bubbleTimestamp_).hidden().json("bts");
    c.field("bubbleType", &BoardItemState::bubbleType_).hidden().json("bt");
    c.field("emitterStartTime", &BoardItemState::emitterStartTime_).hidden().json("est");
    c.field("emitterTimestamp", &BoardItemState::emitterTimestamp_).hidden().json("et");
    c.field("itemsCount", &BoardItemState::itemsCount_).hidden().json("ic");
    c.field("emitterSubCycle", &BoardItemState::emitterSubCycle_).hidden().json("esc");
    c.field("emitterLockTime", &BoardItemState::emitterLockTime_).hidden().json("emlt");
    c.field("boxLocked", &BoardItemState::boxLocked_).hidden().json("bl");
    c.field("boxClosed", &BoardItemState::boxClosed_).hidden().json("bc");
    c.field("boxUnlockTimestamp", &BoardItemState::boxUnlockTimestamp_).hidden().json("but");
    c.field("boxDayTask", &BoardItemState::boxDayTask_).hidden().json("bdt");
    c.field("cycleTimeForced", &BoardItemState::cycleTimeForced_).hidden().json("ctf");
    c.field("tournamentReward", &BoardItemState::tournamentReward_).hidden().json("mtr");
    c.property("IsActive", &BoardItemState::IsActive);
    c.property("Locked", &BoardItemState::IsLocked);
    c.property("BlockLevel", &BoardItemState::BlockLevel);
    c.property("MergeTournamentReward", &BoardItemState::MergeTournamentReward);
    c.property("HasMergeTournamentReward", +[](const BoardItemState& item) { return item.tournamentReward_ > 0; });
    c.method("SetMergeTournamentReward", &BoardItemState::SetMergeTournamentReward);
    c.method("ResetMergeTournamentReward", &BoardItemState::ResetMergeTournamentReward);
    c.property("BubbleType", &BoardItemState::BubbleType);
    c.property("InBubble", &BoardItemState::InBubble);
    c.method("TryGetBubbleRemainingTime", RemainingTimeOf<&BoardItemState::GetBubbleRemainingTime>);
    c.property("EmitterType", &BoardItemState::EmitterType);
    c.property("EmitterStartTime", &BoardItemState::emitterStartTime_);
    c.property("EmitterTimestamp", &BoardItemState::EmitterTimestamp);
    c.property("EmitterItemsCount", &BoardItemState::EmitterItemsCount);
    c.property("EmitterCycleStarted", &BoardItemState::EmitterCycleStarted);
    c.property("EmitterLocked", &BoardItemState::EmitterLocked);
    c.method("GetEmitterCycle", +[](const BoardItemState& item) {
        const EmitterCycle* cycle = item.GetEmitterCycle();
        return cycle ? std::optional(*cycle) : std::nullopt;
    });
    c.method("TryGetCycleRemainingTime", RemainingTimeOf<&BoardItemState::GetCycleRemainingTime>);
    c.property("BoxLocked", &BoardItemState::BoxLocked);
    c.property("BoxClosed", &BoardItemState::BoxClosed);
    c.property("HasLockTime", &BoardItemState::HasLockTime);
    c.property("BoxTimerShown", &BoardItemState::BoxTimerShown);
    c.property("BoxIsOpen", &BoardItemState::BoxIsOpen);
    c.property("BoxCanOpenAutomaticaly", &BoardItemState::BoxCanOpenAutomaticaly);
    c.method("GetBoxUnlockTime", &BoardItemState::GetBoxUnlockTime);
    c.method("TryGetBoxLockRemainingTime", RemainingTimeOf<&BoardItemState::GetBoxLockRemainingTime>);
    c.property("Settings",
               +[](BoardItemState& item) { return std::const_pointer_cast<ChainItemSettings>(item.Settings); });
    c.property("Blocker", +[](BoardItemState& item) { return std::const_pointer_cast<BlockerInfo>(item.Blocker); });
    c.property("TaskMark", +[](BoardItemState& item) { return item.TaskMark; });
}

}  // namespace Game::MergeGames
