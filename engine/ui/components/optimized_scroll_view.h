// The content of a scroll view with a long list of equal rows. Only the visible rows exist, and one more at each end; a
// row that leaves the view is reused for the one that enters it.
//
//     scroll{ "scrollView", class = "OptimizedScrollView" }, template(row{ "rowPrefab", PlayerRow{}, ... })
//
//     list_->SetRows<PlayerRow>(*rowPrefab_, [this](PlayerRow& row, int index) { row.Show(players_[index]); });
//     list_->SetListSize(players_.size());
#pragma once
#include <deque>
#include <functional>
#include <vector>

#include "platform/ui/layout.h"
#include "platform/ui/scroll_view.h"

namespace DeduzUrazod::UI {

class OptimizedScrollView final : public Arrangement, public UpdateHandler {
  public:
    // `fill` shows an entry in a row; rows are reused, so it is called repeatedly for the same one. The template must
    // outlive the list.
    template <class T>
    void SetRows(const T& prefab, std::function<void(T& row, int index)> fill) {
        SetPrefab(prefab.Host(), [fill = std::move(fill)](Object& row, int index) { fill(*row.Get<T>(), index); });
    }
    int ListSize() const { return listSize_; }
    void SetListSize(int entries);
    float Gap() const { return gap_; }
    void SetGap(float gap) {
        gap_ = gap;
        Changed();
    }
    void Refresh();                            // fills the rows in view again
    void ScrollTo(int index);                  // makes it the first visible row, if enough rows follow
    int FirstIndex() const { return first_; }  // of the rows that exist
    const std::deque<Object*>& ActiveRows() const { return shown_; }
    static void Describe();

  protected:
    void CollectItems(std::vector<Object*>& items) const override;
    float ContentSize(Axis axis, const std::vector<Object*>& items) override;
    void PlaceItems(Axis axis, const std::vector<Object*>& items, float room) override;
    void OnLateUpdate() override { UpdateVisibleRows(); }
    void OnChildrenChanged() override;

  private:
    using Fill = std::function<void(Object& row, int index)>;
    void SetPrefab(const Object& prefab, Fill fill);
    Axis Along() const;
    float Step() const;  // distance from one row to the next
    void UpdateVisibleRows();
    void Show(int from, int to);
    Object* Take(int index);
    void Release(Object* row);

    Ref<const Object> prefab_;
    Fill fill_;
    std::deque<Object*> shown_;  // in list order, starting with first_
    std::vector<Object*> pool_;
    int listSize_ = 0, first_ = 0;
    int scrollTarget_ = -1;  // the index to scroll to once the view has a size
    float gap_ = 0;
};

}  // namespace DeduzUrazod::UI
