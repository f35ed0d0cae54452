/*
 * Shows one card for each wanted item and removes a card when its item is dropped on it. AddTask
 * appends cards, MarkTaskItems sorts and marks them, and TryFinishTask takes a card out of
 * `tasks_` at once but reports the completion only after its animation. The list therefore holds
 * the open orders, while the scroll view may still show one that is shrinking.
 */
#include "game/orders/plain_task_board.h"

#include "engine/core/container.h"
#include "game/merge_board/items/merge_resources.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

using DeduzUrazod::Container;

void PlainTaskBoard::OnCreated() {
    for (const std::string& key : itemsAtStart_) AddTask(key);
}

// A key from which no item can be created is ignored and adds no order. A new card stays at the
// end, unmarked by this class, until the next MarkTaskItems.
void PlainTaskBoard::AddTask(const std::string& itemKey) {
    const auto resm = Container::Get<IMergeGameResourceManager>();
    const auto item = BoardItem::TryCreate(itemKey, *resm);
    if (!item) return;
    UiTaskBoardItem& task = Object::Copy(*taskCellPrefab_, taskScroll_->Content());
    task.Assign(*item, *resm);
    tasks_.push_back(&task);
}

std::set<std::string> PlainTaskBoard::GetTaskItemsKeys() const {
    std::set<std::string> keys;
    for (const auto& task : tasks_) keys.insert(task->Key());
    return keys;
}

void PlainTaskBoard::MarkTaskItems(const std::set<std::string>& itemsForMark) {
    const auto isThere = [&](const auto& task) { return itemsForMark.contains(task->Key()); };
    // Keeps the relative order within both groups: A, B, C with only B available become B, A, C.
    // Moving each card to the end in turn then gives the objects the same order.
    std::ranges::stable_partition(tasks_, isThere);
    for (const auto& task : tasks_) {
        task->SetMark(isThere(task) ? UiTaskBoardItem::Mark::Ticked : UiTaskBoardItem::Mark::Missing);
        task->Host().MoveToEnd();
    }
    taskScroll_->SetPosition({0, 1});
}

bool PlainTaskBoard::TryFinishTask(const Object& target, const std::string& itemKey) {
    const auto task = std::ranges::find(tasks_, &target, [](const auto& each) { return &each->Host(); });
    if (task == tasks_.end() || (*task)->Key() != itemKey) return false;
    const Ref<Object> filled = &(*task)->Host();
    // Erased before the animation, so that a second drop on the shrinking card fails and
    // IsTasksCompleted no longer counts it. `filled` keeps the object, because the iterator is
    // invalid from here on.
    tasks_.erase(task);
    const Tween shrinking{.seconds = 0.2f, .ease = Ease::InOutSine, .target = filled, .step = [filled](float t) {
        filled->SetScale(1 - t);
    }};
    movements_.Register(shrinking, [this, filled, itemKey](bool) {
        if (filled) Destroy(*filled);
        OnTaskCompleted.Raise(itemKey);
    });
    return true;
}

void PlainTaskBoard::Describe() {
    Class<PlainTaskBoard> c("Game.MergeGames.MergeGame.PlainTaskBoard");
    c.bases<Component>();
    c.parts<&PlainTaskBoard::taskCellPrefab_, &PlainTaskBoard::taskScroll_>();
    c.field("itemsAtStart", &PlainTaskBoard::itemsAtStart_).hidden();
    c.method("AddTask", &PlainTaskBoard::AddTask);
    c.property("IsTasksCompleted", &PlainTaskBoard::IsTasksCompleted);
    c.method("GetTaskItemsKeys", &PlainTaskBoard::GetTaskItemsKeys);
    c.method("MarkTaskItems", &PlainTaskBoard::MarkTaskItems);
    c.method("TryFinishTask", &PlainTaskBoard::TryFinishTask);
    c.field("OnTaskCompleted", &PlainTaskBoard::OnTaskCompleted);
}

}  // namespace Game::MergeGames
