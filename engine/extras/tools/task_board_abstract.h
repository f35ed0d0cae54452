// A row of orders that ask for one item each. Those whose item is available stand first.
//
//     class Orders final : public TaskBoardAbstract<OrderCell, OrderSettings> { ... };
//
// OrderCell is a component. Its BoardItem() is the view of the item, with Key(), TaskMark() and SetTaskMark(isMarked,
// hidesIcon). The derived class describes the fields that its template sets.
#pragma once
#include <algorithm>
#include <cstddef>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/scenes/animation_handler.h"
#include "platform/ui/layout.h"
#include "platform/ui/scroll_view.h"

namespace DeduzUrazod {

template <class Cell, class Settings>
class TaskBoardAbstract : public Component {
  public:
    void SetupInternal(Ref<AnimationHandler> animations, std::shared_ptr<Settings> settings) {
        animationHandler_ = animations;
        settings_ = std::move(settings);
    }
    Object& Container() const { return *container_; }
    const std::vector<Ref<Cell>>& Tasks() const { return visibleCells_; }
    bool IsTasksCompleted() const { return visibleCells_.empty(); }
    void MoveScrollToLeft() { taskScroll_->SetPosition({0, taskScroll_->Position().y}); }

    auto GetLockedItems() const {
        std::vector<decltype(&std::declval<Cell&>().BoardItem())> items;
        for (const Ref<Cell>& cell : visibleCells_) items.push_back(&cell->BoardItem());
        return items;
    }
    std::set<std::string> GetLockedCellsSummary() const {
        std::set<std::string> keys;
        for (const Ref<Cell>& cell : visibleCells_) keys.insert(cell->BoardItem().Key());
        return keys;
    }

    // Marks the cells whose item is among `keys`, and moves them to the front.
    void MarkTaskItems(const std::set<std::string>& keys) {
        const auto isMarked = [](const Ref<Cell>& cell) { return cell->BoardItem().TaskMark(); };
        const auto markedBefore = std::ranges::count_if(visibleCells_, isMarked);
        for (const Ref<Cell>& cell : visibleCells_)
            cell->BoardItem().SetTaskMark(keys.contains(cell->BoardItem().Key()), false);
        const std::vector<Ref<Cell>> before = visibleCells_;
        std::ranges::stable_partition(visibleCells_, isMarked);
        for (size_t i = 0; i < before.size(); ++i) {
            if (visibleCells_[i] != before[i]) visibleCells_[i]->Host().SetIndex(static_cast<int>(i) + 1);
        }
        const auto marked = std::ranges::count_if(visibleCells_, isMarked);
        if (visibleCells_ != before || (marked > 0 && marked != markedBefore)) MoveScrollToLeft();
    }
    // Completes the order on which the player has dropped an item. Returns false if it asks for another one.
    template <class Item>
    bool TryFinishTask(const Object& entered, const Item& item, Ref<Cell>& cell) {
        const auto found =
            std::ranges::find(visibleCells_, &entered, [](const Ref<Cell>& each) { return &each->Host(); });
        if (found == visibleCells_.end() || (*found)->BoardItem().Key() != item.Key) return false;
        cell = *found;
        CompleteTask(*cell);
        return true;
    }
    // Shrinks an object to nothing, while the others close the gap. It has its normal size again when `onFinish` is
    // called.
    void BaseHideAnimation(Object& item, Action<bool> onFinish, float seconds) {
        const auto scale = [item = Ref<Object>(&item), container = container_](float to) {
            if (item) item->SetScale(to);
            if (container) RebuildLayout(*container);
        };
        animationHandler_->Register(
            {.seconds = seconds, .ease = Ease::InOutSine, .target = &item, .step = [scale](float t) { scale(1 - t); }},
            [scale, onFinish = std::move(onFinish)](bool forced) {
            scale(1);
            onFinish(forced);
        });
    }

    virtual void UpdateLayoutSize() { container_->SetSize(GetLayoutSize()); }
    virtual Vector2 GetLayoutSize() const = 0;
    virtual void CompleteTask(Cell& cell) { std::erase(visibleCells_, Ref<Cell>(&cell)); }

  protected:
    void OnFocus(bool) override {
        if (settings_) UpdateLayoutSize();
    }

    Ref<Cell> taskCellPrefab_;
    Ref<Object> container_;
    Ref<ScrollView> taskScroll_;
    std::vector<Ref<Cell>> pool_, visibleCells_;
    Ref<AnimationHandler> animationHandler_;
    std::shared_ptr<Settings> settings_;
};

}  // namespace DeduzUrazod
