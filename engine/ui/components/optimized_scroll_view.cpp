/*
 * Keeps real rows for a window of the list, which starts at entry first_ and is as long as shown_.
 * After each late update, UpdateVisibleRows() derives the window from the scroll position, and
 * Show() moves it, exchanging rows with pool_ through Release() and Take(). The layout methods
 * report the size of the whole list, so the scroll view behaves as if every row existed. The
 * template has to be set before rows can appear, as Step() is 0 without it.
 */
#include "engine/ui/components/optimized_scroll_view.h"

#include "platform/types/describe.h"

namespace DeduzUrazod::UI {

namespace {

constexpr int reserve = 1;  // additional rows at each end of the visible ones

float Part(Vector2 size, Axis axis) { return axis == Axis::Horizontal ? size.x : size.y; }

}  // namespace

void OptimizedScrollView::SetPrefab(const Object& prefab, Fill fill) {
    prefab_ = &prefab;
    fill_ = std::move(fill);
}

// Falls back to vertical when the list isn't inside a scroll view.
Axis OptimizedScrollView::Along() const {
    const auto* scroll = Host().GetInParents<ScrollView>();
    return scroll && scroll->IsHorizontal() ? Axis::Horizontal : Axis::Vertical;
}

// Rows of 100 with a gap of 10 are 110 apart. The 0 without a template makes UpdateVisibleRows()
// give up before it divides by it.
float OptimizedScrollView::Step() const { return prefab_ ? Part(prefab_->Size(), Along()) + gap_ : 0; }

void OptimizedScrollView::SetListSize(int entries) {
    // An unchanged size returns early, so entries that changed in place need Refresh() to be seen.
    if (std::exchange(listSize_, std::max(0, entries)) == std::max(0, entries)) return;
    Show(0, 0);  // rows may stand for other entries now
    Vector2 size = Host().Size();
    (Along() == Axis::Horizontal ? size.x : size.y) = PreferredSize(Along());
    // Must happen before the update below, which reads the host's size to find out how far the
    // list can scroll.
    Host().SetSize(size);
    UpdateVisibleRows();
}

void OptimizedScrollView::Refresh() {
    for (size_t i = 0; i < shown_.size(); ++i) fill_(*shown_[i], first_ + static_cast<int>(i));
}

// The target is stored because the view may have no size yet; UpdateVisibleRows() then tries again
// after later frames.
void OptimizedScrollView::ScrollTo(int index) {
    scrollTarget_ = index;
    UpdateVisibleRows();
}

void OptimizedScrollView::UpdateVisibleRows() {
    auto* scroll = Host().GetInParents<ScrollView>();
    const float step = Step();
    if (!scroll || step <= 0) return;
    const Axis axis = Along();
    const float room = Part(scroll->Viewport().Size(), axis);
    if (room <= 0) return;
    const float maxOffset = std::max(0.0f, Part(Host().Size(), axis) - room);
    // The target is forgotten at the first attempt with a known view size, even if the content
    // fits and can't scroll. Otherwise it would pull the list back in every frame.
    if (const int target = std::exchange(scrollTarget_, -1); target >= 0 && maxOffset > 0) {
        // With a step of 110, 20 rows take 2190; in a view of 600 that leaves 1590 to scroll, so
        // entry 5 lies at 550 / 1590 = 0.35. Entry 18 would need 1980 and is limited to 1. The
        // vertical position counts from the bottom, hence 1 - part.
        const float part = std::min(1.0f, step * static_cast<float>(target) / maxOffset);
        scroll->SetPosition({part, 1 - part});
    }
    const Vector2 position = scroll->Position();
    // The length of the list that lies before the view. It is negative while the leading padding
    // is still visible; index() raises the result to 0.
    const float hidden = maxOffset * (axis == Axis::Horizontal ? position.x : 1 - position.y) -
                         (axis == Axis::Horizontal ? Padding().left : Padding().top);
    // Scripts can set any padding, so the numbers of rows may be NaN, or too large for an integer.
    const auto index = [end = static_cast<double>(listSize_)](double row) {
        // The order of the arguments matters: std::min(NaN, end) returns NaN, but std::max(0.0,
        // NaN) returns 0. Swapped, NaN would reach the cast, which is undefined.
        return static_cast<int>(std::max(0.0, std::min(row, end)));
    };
    // With a step of 110, a view of 600 and 575 hidden, this is 5 - 1 = 4 and 11 + 1 = 12, so
    // entries 4 to 11 get rows.
    Show(index(std::floor(hidden / step) - reserve), index(std::ceil((hidden + room) / step) + reserve));
}

// Makes the rows cover the entries from `from` up to, but not including, `to`. Rows are released
// before others are taken, so moving from 4..12 to 6..14 reuses the rows of entries 4 and 5 for 12
// and 13. Show(0, 0) releases all of them.
void OptimizedScrollView::Show(int from, int to) {
    const auto next = [this] { return first_ + static_cast<int>(shown_.size()); };
    for (; !shown_.empty() && first_ < from; ++first_, shown_.pop_front()) Release(shown_.front());
    for (; !shown_.empty() && next() > to; shown_.pop_back()) Release(shown_.back());
    // After a jump without overlap, first_ still belongs to the old window. Without this line, the
    // loops below would also create the rows in between.
    if (shown_.empty()) first_ = from;
    while (first_ > from) shown_.push_front(Take(--first_));
    while (next() < to) shown_.push_back(Take(next()));
}

Object* OptimizedScrollView::Take(int index) {
    Object* row = pool_.empty() ? &Object::Copy(*prefab_, &Host()) : pool_.back();
    if (!pool_.empty()) pool_.pop_back();
    row->SetActive(true);
    fill_(*row, index);
    return row;
}

// The row remains a child of the host, so OnChildrenChanged() doesn't take it for a lost one.
void OptimizedScrollView::Release(Object* row) {
    row->SetActive(false);
    pool_.push_back(row);
}

// A script may destroy rows, or move them elsewhere. The remaining ones then stand for other entries.
void OptimizedScrollView::OnChildrenChanged() {
    const std::vector<Object*>& rows = Host().Children();
    // Compares addresses without using the rows, which may be destroyed already. Both containers
    // must be purged before Show() touches the remaining rows.
    const auto isGone = [&rows](Object* row) { return std::ranges::find(rows, row) == rows.end(); };
    std::erase_if(pool_, isGone);
    if (std::erase_if(shown_, isGone) > 0) Show(0, 0);
    Arrangement::OnChildrenChanged();
}

// --- Layout: rows are placed by their index, as if all of them existed

void OptimizedScrollView::CollectItems(std::vector<Object*>& items) const {
    items.assign(shown_.begin(), shown_.end());
}

float OptimizedScrollView::ContentSize(Axis axis, const std::vector<Object*>& items) {
    // 20 rows with a step of 110 take 2190, as no gap follows the last. An empty list would get
    // -10, hence the limit.
    if (axis == Along()) return std::max(0.0f, Step() * static_cast<float>(listSize_) - gap_);
    // Across the list, just the rows that exist are measured, so this size can change while
    // scrolling.
    float largest = 0;
    for (const Object* item : items) largest = std::max(largest, SizeOf(*item, axis));
    return largest;
}

void OptimizedScrollView::PlaceItems(Axis axis, const std::vector<Object*>& items, float room) {
    for (size_t i = 0; i < items.size(); ++i) {
        if (axis == Along()) {
            // Relies on CollectItems() keeping list order: item i is entry first_ + i. Entry 7 is
            // placed at 770 with a step of 110.
            Place(*items[i], axis, Step() * static_cast<float>(first_ + static_cast<int>(i)), Step() - gap_);
        } else {
            const float size = FlexibleOf(*items[i], axis) > 0 ? room : SizeOf(*items[i], axis);
            Place(*items[i], axis, (room - size) * ShareOf(GetAlignment(), axis), size);
        }
    }
}

void OptimizedScrollView::Describe() {
    Class<OptimizedScrollView> c("DeduzUrazod.UI.OptimizedScrollView");
    c.bases<Arrangement>();
    c.property("ListSize", &OptimizedScrollView::ListSize, &OptimizedScrollView::SetListSize);
    c.property("ActivePrefabs", +[](const OptimizedScrollView& list) {
        return std::vector<Ref<Object>>(list.shown_.begin(), list.shown_.end());
    });
    c.property("AllPrefabs", +[](const OptimizedScrollView& list) {  // also the rows that wait for reuse
        std::vector<Ref<Object>> all(list.shown_.begin(), list.shown_.end());
        // Reversed, so that the row Take() would reuse next comes first.
        all.insert(all.end(), list.pool_.rbegin(), list.pool_.rend());
        return all;
    });
    // The index of the first row that exists, and the one after the last.
    c.method("GetQueueFrame", +[](const OptimizedScrollView& list) {
        const auto first = static_cast<float>(list.first_), count = static_cast<float>(list.shown_.size());
        return count > 0 ? Vector2(first, first + count) : Vector2();
    });
    c.method("ScrollTo", &OptimizedScrollView::ScrollTo);
    c.method("SetNormalizedPositionByIndex", &OptimizedScrollView::ScrollTo);
    // For a vertical list, 1 is the top and 0 the bottom.
    c.property("NormalizedPosition", +[](const OptimizedScrollView& list) {
        const Vector2 position = list.Host().GetInParents<ScrollView>()->Position();
        return list.Along() == Axis::Horizontal ? position.x : position.y;
    }, +[](OptimizedScrollView& list, float part) {
        list.Host().GetInParents<ScrollView>()->SetPosition({part, part});
    });
    c.field("gap", &OptimizedScrollView::gap_).hidden();
}

}  // namespace DeduzUrazod::UI
