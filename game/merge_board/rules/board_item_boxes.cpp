#include "engine/logging/logger.h"
#include "game/merge_board/rules/board_item.h"

// Boxes: locks, timers, drops.
namespace Game::MergeGames {
namespace {

const VortaLog log = LogManager::GetLogger("UiBoardItem");
constexpr std::string_view storySource = "tasks", scriptSource = "emitter_item";

}  // namespace

bool BoxState::IsStoryBox() const { return settings_ && settings_->ItemsSource == storySource; }
bool BoxState::IsScriptBox() const { return settings_ && settings_->ItemsSource == scriptSource; }

void BoxState::Reset() {
    locked_ = HasTimer();
    closed_ = settings_ && !HasTimer() && settings_->Closed;
    itemsLeft_ = itemsTaken_ = settings_ ? settings_->ItemsCount : 0;  // a story box skips that many items
}

std::optional<BoardItem> BoxState::TryDropItem(IBoxItemsSource& source, int boxLevel, int& itemsInBox) {
    itemsInBox = 0;
    if (!settings_) return {};
    if (IsStoryBox()) return DropFromStory(source, itemsInBox);

    const std::vector<BoardItemCount>& items = settings_->Items;
    if (!IsScriptBox() && items.empty()) {
        log.Error("TryDropItemFromBox. Items list is null");
        return std::nullopt;
    }
    itemsLeft_ = std::min(itemsLeft_, settings_->ItemsCount);
    if (itemsLeft_ < 1) return {};
    std::optional<BoardItem> item = IsScriptBox() ? source.GetItemFromItemsBox(boxLevel) : ChooseItem(items);
    if (!item) {
        if (!IsScriptBox()) return {};  // none of its items has a weight, so it would never give anything
        log.Error("TryDropItemFromBox. Can't get item from emitter_item source");
        itemsInBox = itemsLeft_;  // keeps the box: another attempt may succeed
        return {};
    }
    itemsInBox = --itemsLeft_;
    return item;
}

// Gives the emitters that the story needs next. Once the story is over, gives the items of the box's own list in order.
std::optional<BoardItem> BoxState::DropFromStory(IBoxItemsSource& source, int& itemsInBox) {
    if (storyDay_ == NotChosen) {
        storyDay_ = source.SearchGameDayTaskEmitters(source.GetBoxDayTask() + 1);
        if (storyDay_ != StoryIsOver) source.SetBoxDayTask(storyDay_);
    }
    std::vector<BoardItem> items;
    if (storyDay_ != StoryIsOver) {
        items = source.ReadGameDayTaskEmitters(storyDay_);
        if (items.empty()) log.Error("TryDropItemFromBox. Next day emitter tasks is not found");
    } else {
        for (const BoardItemCount& item : settings_->Items) items.insert(items.end(), item.Count, item);
        if (items.empty()) log.Error("TryDropItemFromBox. Items list is null for emitter box");
    }
    if (itemsTaken_ < 0 || itemsTaken_ >= static_cast<int>(items.size())) return {};
    BoardItem item = items[itemsTaken_++];
    itemsInBox = static_cast<int>(items.size()) - itemsTaken_;
    return item;
}

int64_t BoxState::GetUnlockTime() const { return IsBeingUnlocked() ? unlockStart_ + settings_->LockedTime : 0; }

std::optional<RemainingTime> BoxState::GetRemainingTime(int64_t now) const {
    if (IsLocked() || !HasTimer()) return {};
    return RemainingTime::Of(unlockStart_, settings_->LockedTime, now);
}

}  // namespace Game::MergeGames
