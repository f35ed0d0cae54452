/*
 * Builds the state of a board item from content and stored JSON, changes it into other items, and
 * reports its timers and the data to store. Creation and level changes meet in SetItem(), which
 * replaces type and level, rebuilds the key, links the settings and then decides whether emitter
 * and box start anew. Those parts only work through the settings pointers that FindSettings()
 * gives them, so the link has to come before their reset.
 */
#include "game/merge_board/rules/board_item.h"

#include "engine/logging/logger.h"
#include "platform/outside/environment.h"
#include "platform/types/json.h"

namespace Game::MergeGames {
namespace {
const VortaLog log = LogManager::GetLogger("UiBoardItem");
}

BoardItemState::BoardItemState(const MergeGameSettings& content, const BoardItem& item, std::string_view data) {
    if (!data.empty()) {
        try {
            FillFromJson(*this, data);
        } catch (const std::exception& error) {
            log.Error("The state of {} can't be read and is reset: {}. {}", item.Key, data, error.what());
            *this = {};
            // Reading may have failed halfway, so the whole state was cleared. Clearing `data` as
            // well makes SetItem() fill the emitter and box from the content instead of keeping
            // their zeros.
            data = {};
        }
    }
    SetItem(content, item, !data.empty());
}

void BoardItemState::SetItem(const MergeGameSettings& content, const BoardItem& item, bool keepsState) {
    // Replaces only the base part; web, bubble, task mark and tournament reward survive. The key
    // is then derived from type and level, so the one passed in doesn't matter.
    static_cast<BoardItem&>(*this) = item;
    Key = DataMapper::ToKey(Type, Level);
    FindSettings(content);
    // A used-up temporary emitter starts over even if the state should be kept. For example, a
    // stored cycle index of 3 has no cycle left if the content now has only 2.
    if (keepsState && !Emitter.IsUsedUp()) return;
    Emitter.Reset();
    Box.Reset();
}

std::optional<BoardItemState> BoardItemState::Load(const MergeGameSettings& content, std::string_view itemKey,
                                                   std::string_view data) {
    BoardItem item{.Key = std::string(itemKey)};
    if (!DataMapper::TryParseBoardItemKey(itemKey, item.Type, item.Level)) return {};
    // The constructor would merely log missing settings and still create the item, so unknown
    // items are turned away here.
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
    // Replacing *this clears Blocker, so this copy keeps the info alive meanwhile.
    const auto blocker = Blocker;
    *this = blocker->Item ? BoardItemState(content, *blocker->Item) : BoardItemState();
    // A blocker that hides nothing leaves an empty cell, which gets no web.
    if (IsActive()) SetLocked(true);
}

void BoardItemState::SetMergeTournamentReward(int value) {
    if (value < 1) return log.Error("Invalid value! ({})", value);
    tournamentReward_ = value;
}

// Validates before changing anything, so a failed call leaves the item, its blocker and its state
// as they were.
bool BoardItemState::Assign(const MergeGameSettings& content, const BoardItem& item, bool keepsState) {
    if (!content.ValidateItem(item.Type, item.Level)) {
        log.Error("RefreshKey. Settings for ket \"{}\" is not found", DataMapper::ToKey(item.Type, item.Level));
        return false;
    }
    Blocker = nullptr;
    SetItem(content, item, keepsState);
    return true;
}

void BoardItemState::SetLevel(const MergeGameSettings& content, int level) {
    // The mark was for the item of the old level, so it is dropped, but only if the level really
    // changed.
    if (Assign(content, {.Type = Type, .Level = level})) TaskMark = false;
}

void BoardItemState::FindSettings(const MergeGameSettings& content) {
    Settings = content.ChainItems.Find(Key);
    // Null settings are how an emitter or box knows that the item isn't one.
    Emitter.settings_ = Settings ? Settings->Emitter : nullptr;
    Box.settings_ = Settings ? Settings->Box : nullptr;
    if (!Settings)
        log.Error("RefreshKey. Settings for ket \"{}\" is not found", Key);
    else if (Settings->Emitter && Settings->Emitter->Cycles.empty())
        log.Error("GetCycle. Emitter cycles is empty");
}

std::optional<BoardItem> ChooseItem(const std::vector<BoardItemCount>& list) {
    // A single entry is taken whatever its weight, even 0, and without drawing a random number.
    if (list.size() == 1) return list[0];
    std::vector<int> weights;
    for (const BoardItemCount& item : list) weights.push_back(item.Count);
    const int chosen = TheEnvironment().random.Weighted(weights);
    if (chosen < 0) {
        log.Error("GetDropItem. Generation error");
        return std::nullopt;
    }
    return list[chosen];
}

RemainingTime RemainingTime::Of(int64_t start, int duration, int64_t now) {
    const int total = std::max(0, duration);
    // Started at 100 for 60 seconds, at 115 it has 45 seconds left and a Fill of 0.25. A start in
    // the future gives the full duration, and a duration of 0 or less counts as finished, which
    // also avoids dividing by zero. The clamp comes before the cast, so a large difference can't
    // overflow int.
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
        // A time of 0 means not set and isn't ahead of a normal clock, so it stays 0.
        if (*time > now) {
            *time = now;
            wasAhead = true;
        }
    }
    return wasAhead;
}

std::optional<RemainingTime> BoardItemState::GetTimer(int64_t now) const {
    // The bubble's timer hides those of the item inside. An emitter shows one only while it
    // recharges, not while it still has items.
    if (InBubble()) return Bubble.GetRemainingTime(now);
    if (Emitter.IsRecharging()) return Emitter.GetRemainingTime(now);
    return Box.IsBeingUnlocked() ? Box.GetRemainingTime(now) : std::nullopt;
}

bool BoardItemState::IsNeedSerialize() const {
    if (!IsActive()) return false;
    // A plain item is fully described by its key, and Load() with empty data recreates it. A task
    // mark alone isn't a reason to store anything.
    return InBubble() || IsLocked() || Emitter || Box || tournamentReward_ > 0;
}

std::optional<std::string> BoardItemState::GetData() const {
    if (!IsNeedSerialize()) return {};
    return ToJson(*this);
}

}  // namespace Game::MergeGames
