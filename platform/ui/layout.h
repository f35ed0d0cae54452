// Layout: rows, columns and grids set the position and size of their children. Widths are computed first, then the
// heights that depend on them.
//
// Changes request a new layout by themselves; it is computed once per frame, before drawing. Call RebuildLayout to read
// positions and sizes at once. Inactive children take no room. Their scale only counts if the arrangement says so.
#pragma once
#include <cstddef>
#include <vector>

#include "platform/objects/object.h"

namespace pond {

enum class Axis { Horizontal, Vertical };

struct Margins {
    float left = 0, top = 0, right = 0, bottom = 0;
    float Before(Axis axis) const { return axis == Axis::Horizontal ? left : top; }
    float Along(Axis axis) const { return axis == Axis::Horizontal ? left + right : top + bottom; }
};

// Where content lies in the room that is left over.
enum class Alignment {
    TopLeft,
    Top,
    TopRight,
    Left,
    Center,
    Right,
    BottomLeft,
    Bottom,
    BottomRight,
};
float ShareOf(Alignment alignment, Axis axis);  // 0 at the left and top, 1 at the right and bottom

// Call this if something changed that a layout depends on: the object's content, its LayoutItem or its children.
void RequestLayout(Object& changed);
// Computes this object's layout at once, and all others that were requested.
void RebuildLayout(Object& object);
void UpdateLayouts();

// For components whose content has a preferred size: texts, rows, columns, grids.
class Measured {
  public:
    virtual ~Measured() = default;
    virtual float PreferredSize(Axis axis) = 0;
    virtual float MinimumSize(Axis axis) { return PreferredSize(axis); }  // if a row or column has too little room
};
// Returns the size of the object's LayoutItem, else what its content needs, else its own size.
float PreferredSizeOf(const Object& object, Axis axis);

// Sets how the parent row, column or grid treats this object.
class LayoutItem final : public Component {
  public:
    float Preferred(Axis axis) const { return axis == Axis::Horizontal ? width_ : height_; }
    float Minimum(Axis axis) const { return axis == Axis::Horizontal ? minWidth_ : minHeight_; }
    // Its share of the remaining room, 0 for none.
    float Flexible(Axis axis) const { return axis == Axis::Horizontal ? wide_ : tall_; }
    bool IsFree() const { return free_; }  // not placed by its parent

    void SetWidth(float width) { Set(width_, width); }
    void SetHeight(float height) { Set(height_, height); }
    void SetWide(float share) { Set(wide_, share); }
    void SetTall(float share) { Set(tall_, share); }
    void SetFree(bool free) { Set(free_, free); }
    static void Describe();

  protected:
    void OnEnabled() override { RequestLayout(Host()); }
    void OnDisabled() override { RequestLayout(Host()); }

  private:
    template <class T>
    void Set(T& field, T value) {
        if (std::exchange(field, value) != value) RequestLayout(Host());
    }

    float width_ = 0, height_ = 0;  // 0: as large as its content needs
    float minWidth_ = 0, minHeight_ = 0;
    float wide_ = 0, tall_ = 0;
    bool free_ = false;
};

// The base of everything that arranges children. Derived classes override which ones, their sizes, or their positions.
class Arrangement : public Component, public Measured {
  public:
    const Margins& Padding() const { return pad_; }
    void SetPadding(const Margins& pad);
    Alignment GetAlignment() const { return align_; }
    void SetAlignment(Alignment align);
    bool IsReversed() const { return reverse_; }
    void SetReversed(bool reverse);
    // Resizes this object to its content. Only for arrangements that no other one places.
    void SetFits(bool width, bool height);
    bool Works() const { return IsEnabled() && IsCreated() && !IsEnding(); }

    float PreferredSize(Axis axis) override;
    static void Describe();

  protected:
    // Returns the children to place, in order: those that are active and not free.
    virtual void CollectItems(std::vector<Object*>& items) const;
    // `room` and the result are without padding.
    virtual float ContentSize(Axis axis, const std::vector<Object*>& items) = 0;
    virtual void PlaceItems(Axis axis, const std::vector<Object*>& items, float room) = 0;
    // `at` is the distance from the left or top edge, inside the padding.
    virtual void Place(Object& item, Axis axis, float at, float size);
    virtual float SizeOf(const Object& item, Axis axis) const;
    static float FlexibleOf(const Object& item, Axis axis);
    void Changed() { RequestLayout(Host()); }

    void OnCreated() override { Changed(); }
    void OnEnabled() override { Changed(); }
    void OnSizeChanged() override;
    void OnChildrenChanged() override { Changed(); }

  private:
    friend class Layouts;
    void Settle(Axis axis);
    template <class F>
    auto WithItems(F&& use);

    Margins pad_;
    Alignment align_ = Alignment::Center;
    bool reverse_ = false;
    bool fitsWidth_ = false, fitsHeight_ = false;
    bool useScale_ = false;  // children take more or less room by their scale
    bool waits_ = false;     // a layout was requested
    std::vector<Object*> items_;
};

// Places children side by side or one above the other.
class Line : public Arrangement {
  public:
    float Gap() const { return gap_; }
    void SetGap(float gap);
    void SetAlongOnly(bool alongOnly);  // across the line, children keep their own positions and sizes
    static void Describe();

  protected:
    explicit Line(Axis axis) : axis_(axis) {}
    float ContentSize(Axis axis, const std::vector<Object*>& items) override;
    void PlaceItems(Axis axis, const std::vector<Object*>& items, float room) override;

  private:
    // How much an item can shrink, and the minimum length of one that takes a share of the remaining room.
    float SlackOf(const Object& item) const;
    float MinimumOf(const Object& item) const;

    Axis axis_;
    float gap_ = 0;
    bool alongOnly_ = false;
};
class Row : public Line {
  public:
    Row() : Line(Axis::Horizontal) {}
    static void Describe();
};
class Column : public Line {
  public:
    Column() : Line(Axis::Vertical) {}
    static void Describe();
};

// Places children in equal cells, row by row from the upper left. The alignment also applies to an incomplete last row.
class Grid : public Arrangement {
  public:
    Vector2 Cell() const { return cell_; }
    void SetCell(Vector2 size);
    Vector2 Gap() const { return gap_; }
    void SetGap(Vector2 gap);
    int Columns() const { return columns_; }
    void SetColumns(int columns);
    static void Describe();

  protected:
    float ContentSize(Axis axis, const std::vector<Object*>& items) override;
    void PlaceItems(Axis axis, const std::vector<Object*>& items, float room) override;

  private:
    int CountAlong(Axis axis, size_t items) const;

    Vector2 cell_{100, 100}, gap_;
    int columns_ = 0;  // 0: as many as fit
};

}  // namespace pond
