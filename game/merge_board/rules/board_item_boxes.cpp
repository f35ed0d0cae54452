#include "engine/logging/logger.h"
#include "game/merge_board/rules/board_item.h"

// Boxes: locks, timers, drops.
namespace Game::MergeGames {
namespace {

const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("UiBoardItem");
constexpr std::string_view StorySource = "tasks", ScriptSource = "emitter_item";

}  // namespace

bool BoardItemState::IsStoryBox() const { return IsBox() && Settings->Box->ItemsSource == StorySource; }
bool BoardItemState::IsScriptBox() const { return IsBox() && Settings->Box->ItemsSource == ScriptSource; }

std::optional<BoardItem> BoardItemState::TryDropItemFromBox(IBoxItemsSource& source, int& itemsInBox) {
    itemsInBox = 0;
    if (!Settings || !Settings->Box) return {};
    const BoxSettings& box = *Settings->Box;
    if (box.ItemsSource == StorySource) return DropFromStoryBox(source, itemsInBox);

    const bool isFromScript = box.ItemsSource == ScriptSource;
    if (!isFromScript && box.Items.empty()) return log.Error("TryDropItemFromBox. Items list is null"), std::nullopt;
    itemsCount_ = std::min(itemsCount_, box.ItemsCount);
    if (itemsCount_ < 1) return {};
    std::optional<BoardItem> item = isFromScript ? source.GetItemFromItemsBox(Level) : GetDropItem(box.Items);
    if (!item) {
        if (!isFromScript) return {};  // none of its items has a weight, so it would never give anything
        log.Error("TryDropItemFromBox. Can't get item from emitter_item source");
        itemsInBox = itemsCount_;  // keeps the box: another attempt may succeed
        return {};
    }
    itemsInBox = --itemsCount_;
    return item;
}

// Gives the emitters that the story needs next. Once the story is over, gives the items of the box's own list in order.
std::optional<BoardItem> BoardItemState::DropFromStoryBox(IBoxItemsSource& source, int& itemsInBox) {
    if (boxDayTask_ == 0) {
        boxDayTask_ = source.SearchGameDayTaskEmitters(source.GetBoxDayTask() + 1);
        if (boxDayTask_ != -1) source.SetBoxDayTask(boxDayTask_);
    }
    std::vector<BoardItem> items;
    if (boxDayTask_ != -1) {
        items = source.ReadGameDayTaskEmitters(boxDayTask_);
        if (items.empty()) log.Error("TryDropItemFromBox. Next day emitter tasks is not found");
    } else {
        for (const BoardItemCount& item : Settings->Box->Items) items.insert(items.end(), item.Count, item);
        if (items.empty()) log.Error("TryDropItemFromBox. Items list is null for emitter box");
    }
    if (itemsCount_ < 0 || itemsCount_ >= static_cast<int>(items.size())) return {};
    BoardItem item = items[itemsCount_++];
    itemsInBox = static_cast<int>(items.size()) - itemsCount_;
    return item;
}

int64_t BoardItemState::GetBoxUnlockTime() const {
    return BoxTimerShown() ? boxUnlockTimestamp_ + Settings->Box->LockedTime : 0;
}

std::optional<RemainingTime> BoardItemState::GetBoxLockRemainingTime(int64_t now) const {
    if (BoxLocked() || !HasLockTime()) return {};
    const int time = Settings->Box->LockedTime;
    const int passed = static_cast<int>(std::clamp<int64_t>(now - boxUnlockTimestamp_, 0, time));
    return RemainingTime{time - passed, static_cast<float>(passed) / time};
}

}  // namespace Game::MergeGames
