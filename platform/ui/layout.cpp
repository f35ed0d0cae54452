/*
 * Computes the positions and sizes of children in rows, columns and grids. RequestLayout climbs
 * from a changed object to the outermost arrangement that its layout can affect and queues that
 * one; UpdateLayouts works through the queue. An arrangement first fits its own size if asked to,
 * then places its items, then settles the arrangements among them, for all widths before any
 * heights. The flag waits_ ties the queue to the arrangements: it prevents double entries and
 * marks those that still need settling. Arrangement handles items, padding and placement, while
 * Line and Grid supply content sizes and offsets.
 */
#include "platform/ui/layout.h"

#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace pond {

// Relies on the order of Alignment, three rows of three. Left is 3, so its horizontal share is 3 %
// 3 / 2 = 0 and its vertical one is 3 / 3 / 2 = 0.5 (halved as a float).
float ShareOf(Alignment alignment, Axis axis) {
    const int index = static_cast<int>(alignment);
    return static_cast<float>(axis == Axis::Horizontal ? index % 3 : index / 3) / 2;
}

namespace {

float Along(Vector2 v, Axis axis) { return axis == Axis::Horizontal ? v.x : v.y; }

// Accepts null, so that callers can pass the parent of a topmost object.
Arrangement* WorkingArrangement(const Object* object) {
    Arrangement* arrangement = object ? object->Get<Arrangement>() : nullptr;
    return arrangement && arrangement->Works() ? arrangement : nullptr;
}

bool IsFree(const Object& object) {
    const auto* item = object.Get<LayoutItem>();
    return item && item->IsEnabled() && item->IsFree();
}

}  // namespace

// --- Scheduling

class Layouts {
  public:
    void Request(Arrangement& arrangement) {
        // Settling clears the flag first, so an arrangement can be queued again while its own
        // layout is under way.
        if (std::exchange(arrangement.waits_, true)) return;
        waiting_.push_back(&arrangement);
    }
    void Settle() {
        if (isSettling_) return;  // called by a handler of something that is being placed
        isSettling_ = true;
        DeferredFrees untilReturn;
        size_t count = 0;
        // Handlers can add requests during the loop. That is why the size is read each time and
        // entries are reached by index, as a growing vector may move them.
        for (; count < waiting_.size() && count < limit; ++count) {
            // The arrangement may be gone by now, or an outer one may have settled it already,
            // which clears waits_.
            Arrangement* arrangement = waiting_[count].Get();
            if (arrangement && arrangement->waits_) Settle(*arrangement);
        }
        if (count == limit) LogError("the layout doesn't settle: a component changes its own size in response to it");
        waiting_.clear();
        isSettling_ = false;
    }
    // Settles an arrangement and all those that it places. Deeper ones request a layout when their size changes.
    static void Settle(Arrangement& arrangement) {
        for (Axis axis : {Axis::Horizontal, Axis::Vertical}) arrangement.Settle(axis);
    }

  private:
    static constexpr size_t limit = 100'000;
    std::vector<Ref<Arrangement>> waiting_;
    bool isSettling_ = false;
};

namespace {

Layouts& TheLayouts() {
    // Never destroyed, so it remains usable while other static objects are destroyed at exit.
    static Layouts& layouts = *new Layouts;
    return layouts;
}

}  // namespace

void RequestLayout(Object& changed) {
    Arrangement* highest = WorkingArrangement(&changed);
    // A free object ends the climb, since its parent doesn't place it. For a text in a row in a
    // column, the column is queued, because the text's size can change both. Above the topmost
    // object `outer` is null, so the loop ends before IsFree could dereference a null pointer.
    for (Object* object = &changed; !IsFree(*object); object = object->Parent()) {
        Arrangement* outer = WorkingArrangement(object->Parent());
        if (!outer) break;
        highest = outer;
    }
    if (highest) TheLayouts().Request(*highest);
}

void RebuildLayout(Object& object) {
    // While a layout is being settled, this only queues the request; the running loop handles it
    // after the caller has returned.
    RequestLayout(object);
    UpdateLayouts();
}

void UpdateLayouts() { TheLayouts().Settle(); }

float PreferredSizeOf(const Object& object, Axis axis) {
    const auto* item = object.Get<LayoutItem>();
    const bool hasItem = item && item->IsEnabled();
    float size = hasItem ? item->Preferred(axis) : 0;
    if (size == 0) {
        auto* content = object.Get<Measured>();
        // A flexible object's own size is only what it was given last, which must not keep its parent from shrinking.
        const bool stretches = hasItem && item->Flexible(axis) > 0;
        size = content ? content->PreferredSize(axis) : stretches ? 0 : Along(object.Size(), axis);
    }
    // The minimum applies last, whatever the size came from: a content of 30 with a minimum of 50
    // gives 50.
    return hasItem ? std::max(size, item->Minimum(axis)) : size;
}

// --- Arrangement

void Arrangement::SetPadding(const Margins& pad) {
    // The setters here don't compare with the old value. Repeated calls cost little, as an
    // arrangement waits in the queue only once.
    pad_ = pad;
    Changed();
}

void Arrangement::SetAlignment(Alignment align) {
    align_ = align;
    Changed();
}

void Arrangement::SetReversed(bool reverse) {
    reverse_ = reverse;
    Changed();
}

void Arrangement::SetFits(bool width, bool height) {
    fitsWidth_ = width;
    fitsHeight_ = height;
    Changed();
}

void Arrangement::CollectItems(std::vector<Object*>& items) const {
    for (Object* child : Host().Children()) {
        if (child->IsActive() && !IsFree(*child)) items.push_back(child);
    }
}

float Arrangement::SizeOf(const Object& item, Axis axis) const {
    // A preferred size of 100 at a scale of 0.5 takes up 50. Place divides by the scale again to
    // get the object's own size.
    return PreferredSizeOf(item, axis) * (useScale_ ? Along(item.Scale(), axis) : 1);
}

float Arrangement::FlexibleOf(const Object& item, Axis axis) {
    const auto* wishes = item.Get<LayoutItem>();
    return wishes && wishes->IsEnabled() ? wishes->Flexible(axis) : 0;
}

// Reuses the list's memory. A nested call finds none and allocates its own.
template <class F>
auto Arrangement::WithItems(F&& use) {
    std::vector<Object*> items = std::move(items_);
    items.clear();
    CollectItems(items);
    // Hands the memory back after `use` has returned, even if it throws. The pointers in the list
    // are only meant for that one call.
    struct Return {
        std::vector<Object*>&from, &to;
        ~Return() { to = std::move(from); }
    } back{items, items_};
    return use(items);
}

float Arrangement::PreferredSize(Axis axis) {
    return WithItems([&](const auto& items) { return ContentSize(axis, items); }) + pad_.Along(axis);
}

void Arrangement::Settle(Axis axis) {
    // Cleared before anything moves, so that a request caused by the placing below isn't lost.
    waits_ = false;
    // Must come before PlaceItems, which gets its room from the object's size.
    if (axis == Axis::Horizontal ? fitsWidth_ : fitsHeight_) {
        Vector2 size = Host().Size();
        (axis == Axis::Horizontal ? size.x : size.y) = PreferredSize(axis);
        Host().SetSize(size);
    }
    WithItems([&](const auto& items) {
        PlaceItems(axis, items, Along(Host().Size(), axis) - pad_.Along(axis));
        for (const Object* item : items) {
            // The inner arrangement has just received its size along this axis, which its own
            // items need.
            if (Arrangement* inner = WorkingArrangement(item)) inner->Settle(axis);
        }
    });
}

// Positions are relative to the upper left corner, so that they stay valid when this object grows.
void Arrangement::Place(Object& item, Axis axis, float at, float size) {
    if (!std::isfinite(at) || !std::isfinite(size)) return;  // the numbers of a script were too large
    Placement placement = item.GetPlacement();
    const float scale = useScale_ ? Along(placement.scale, axis) : 1;
    if (axis == Axis::Horizontal) {
        placement.anchorMin.x = placement.anchorMax.x = 0;
        placement.sizeDelta.x = scale != 0 ? size / scale : item.Size().x;
        // The position is that of the pivot: with a padding of 10, `at` 20, a size of 100 and a
        // pivot of 0.5, it is 80. Vertically the same numbers give -80, since y points up and the
        // distance is counted from the top.
        placement.position.x = pad_.left + at + size * placement.pivot.x;
    } else {
        placement.anchorMin.y = placement.anchorMax.y = 1;
        placement.sizeDelta.y = scale != 0 ? size / scale : item.Size().y;
        placement.position.y = -(pad_.top + at + size * (1 - placement.pivot.y));
    }
    item.SetPlacement(placement);
}

void Arrangement::OnSizeChanged() {
    // Otherwise the arrangement that resized this one will settle it too.
    if (!WorkingArrangement(Host().Parent()) || IsFree(Host())) TheLayouts().Request(*this);
}

// --- Rows and columns

void Line::SetGap(float gap) {
    gap_ = gap;
    Changed();
}

void Line::SetAlongOnly(bool alongOnly) {
    alongOnly_ = alongOnly;
    Changed();
}

float Line::ContentSize(Axis axis, const std::vector<Object*>& items) {
    float sum = 0, largest = 0;
    for (const Object* item : items) {
        const float size = SizeOf(*item, axis);
        sum += size;
        largest = std::max(largest, size);
    }
    // Sizes of 50, 30 and 20 with a gap of 10 need 120 along the line and 50 across it. The cast
    // to int matters for an empty list, where an unsigned size minus 1 would wrap around.
    return axis == axis_ ? sum + gap_ * std::max(0, static_cast<int>(items.size()) - 1) : largest;
}

float Line::SlackOf(const Object& item) const {
    auto* content = item.Get<Measured>();
    const auto* wishes = item.Get<LayoutItem>();
    // Only measured content without a fixed or flexible length gives way. With the default
    // MinimumSize it has nothing to give, unless scale or a minimum makes it larger.
    if (!content || (wishes && (wishes->Preferred(axis_) > 0 || wishes->Flexible(axis_) > 0))) return 0;
    return std::max(0.0f, SizeOf(item, axis_) - content->MinimumSize(axis_));
}

// The minimum length of an item that takes a share of the remaining room, which may be too little.
float Line::MinimumOf(const Object& item) const {
    const auto* wishes = item.Get<LayoutItem>();
    return wishes ? std::max(0.0f, wishes->Minimum(axis_)) : 0;
}

void Line::PlaceItems(Axis axis, const std::vector<Object*>& items, float room) {
    if (alongOnly_ && axis != axis_) return;
    const float share = ShareOf(GetAlignment(), axis);
    if (axis != axis_) {
        for (Object* item : items) {
            // Across the line, any flexible share means the full room. An item larger than the
            // room gets a negative offset when centered and sticks out equally on both sides.
            const float size = FlexibleOf(*item, axis) > 0 ? room : SizeOf(*item, axis);
            Place(*item, axis, (room - size) * share, size);
        }
        return;
    }
    // Gaps and fixed items come off first; flexible ones divide the rest. With a room of 320, a
    // gap of 10, one fixed item of 90 and shares of 1 and 2, 210 is left and becomes 70 and 140.
    float left = room - gap_ * std::max(0, static_cast<int>(items.size()) - 1), shares = 0;
    for (const Object* item : items) {
        const float flexible = FlexibleOf(*item, axis);
        shares += flexible;
        if (flexible == 0) left -= SizeOf(*item, axis);
    }
    float slack = 0, given = 0;  // how much all items can shrink, and the fraction of it that they must
    if (left < 0) {
        for (const Object* item : items) slack += SlackOf(*item);
        // If 30 is lacking and two items can give 40 and 20, the fraction is 0.5 and they shrink
        // by 20 and 10. At most all of the slack is used; what is still lacking sticks out.
        if (slack > 0) given = std::min(1.0f, -left / slack);
        left += slack * given;
    }
    // The alignment matters only if no flexible item takes up the rest.
    float at = shares > 0 ? 0 : left * share;
    for (size_t i = 0; i < items.size(); ++i) {
        Object& item = *items[IsReversed() ? items.size() - 1 - i : i];
        const float flexible = FlexibleOf(item, axis);
        const float own = given > 0 ? SizeOf(item, axis) - SlackOf(item) * given : SizeOf(item, axis);
        const float size = flexible > 0 ? std::max(MinimumOf(item), left * flexible / shares) : own;
        Place(item, axis, at, size);
        at += size + gap_;
    }
}

// --- Grids

void Grid::SetCell(Vector2 size) {
    cell_ = size;
    Changed();
}

void Grid::SetGap(Vector2 gap) {
    gap_ = gap;
    Changed();
}

void Grid::SetColumns(int columns) {
    columns_ = columns;
    Changed();
}

int Grid::CountAlong(Axis axis, size_t items) const {
    const int count = static_cast<int>(items);
    const float room = Host().Size().x - Padding().Along(Axis::Horizontal);
    // The last column has no gap after it, so one is added to the room: 320 with cells of 100 and
    // gaps of 10 holds 330 / 110 = 3 columns. The 0.01 absorbs rounding errors. The order of
    // arguments below matters too, since std::max returns its first one, 1, when the second is
    // NaN.
    const float fitting = (room + gap_.x + 0.01f) / std::max(1.0f, cell_.x + gap_.x);
    // Scripts can set any padding, so the quotient may be NaN, or too large for an integer.
    const int columns =
        columns_ > 0 ? columns_ : static_cast<int>(std::max(1.0f, std::min(fitting, static_cast<float>(count))));
    // Rounds up, so 7 items in 3 columns need 3 rows. At least one column is certain here, so the
    // division is valid even without items.
    return axis == Axis::Horizontal ? std::min(columns, count) : (count + columns - 1) / columns;
}

float Grid::ContentSize(Axis axis, const std::vector<Object*>& items) {
    // Unless the number of columns is set, even the height depends on the object's current width,
    // so widths must be settled first.
    const int count = CountAlong(axis, items.size());
    return count * Along(cell_, axis) + std::max(0, count - 1) * Along(gap_, axis);
}

void Grid::PlaceItems(Axis axis, const std::vector<Object*>& items, float room) {
    const int columns = std::max(1, CountAlong(Axis::Horizontal, items.size()));
    const float start = (room - ContentSize(axis, items)) * ShareOf(GetAlignment(), axis);
    const float size = Along(cell_, axis), step = size + Along(gap_, axis);
    for (int i = 0; i < static_cast<int>(items.size()); ++i) {
        // With 7 items in 3 columns, the last row lacks 2. When centered, its only item moves by
        // half of two steps, to the middle column. Full rows yield 0 or less and don't move.
        const int row = i / columns, missing = std::max(0, (row + 1) * columns - static_cast<int>(items.size()));
        const float shift = axis == Axis::Horizontal ? missing * step * ShareOf(GetAlignment(), axis) : 0;
        const int index = axis == Axis::Horizontal ? i % columns : row;
        Place(*items[IsReversed() ? items.size() - 1 - i : i], axis, start + shift + index * step, size);
    }
}

// --- For templates

void LayoutItem::Describe() {
    Class<LayoutItem> c("Game.LayoutItem");
    c.bases<Component>();
    c.parts<&LayoutItem::width_, &LayoutItem::height_, &LayoutItem::minWidth_, &LayoutItem::minHeight_,
            &LayoutItem::wide_, &LayoutItem::tall_, &LayoutItem::free_>();
}

void Arrangement::Describe() {
    Class<Margins> margins("Game.Margins");
    margins.field("left", &Margins::left);
    margins.field("top", &Margins::top);
    margins.field("right", &Margins::right);
    margins.field("bottom", &Margins::bottom);

    Class<Arrangement> c("Game.Arrangement");
    c.bases<Component>();
    // Scripts receive a copy, which they can change and assign.
    c.property("Padding", +[](const Arrangement& arrangement) -> Margins { return arrangement.Padding(); },
               &Arrangement::SetPadding);
    // Scripts go through the setters, so that their changes request a layout.
    c.property("Alignment", &Arrangement::GetAlignment, &Arrangement::SetAlignment);
    c.property("Reversed", &Arrangement::IsReversed, &Arrangement::SetReversed);
    c.parts<&Arrangement::pad_, &Arrangement::align_, &Arrangement::reverse_, &Arrangement::fitsWidth_,
            &Arrangement::fitsHeight_, &Arrangement::useScale_>();
}

void Line::Describe() {
    Class<Line> c("Game.Line");
    c.bases<Arrangement>();
    c.property("Gap", &Line::Gap, &Line::SetGap);
    // The axis isn't listed, because the constructors of Row and Column determine it.
    c.parts<&Line::gap_, &Line::alongOnly_>();
}

void Row::Describe() { Class<Row>("Game.Row").bases<Line>(); }

void Column::Describe() { Class<Column>("Game.Column").bases<Line>(); }

void Grid::Describe() {
    Class<Grid> c("Game.Grid");
    c.bases<Arrangement>();
    c.parts<&Grid::cell_, &Grid::gap_, &Grid::columns_>();
}

}  // namespace pond
