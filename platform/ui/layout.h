// Layout: rows, columns and grids give their children a place and a size. Widths are settled first, then the heights
// that follow from them.
//
// A change asks for a new layout by itself; it happens once a frame, before drawing. Whoever must read places and sizes
// at once calls RebuildLayout. Children that are switched off take no room. Their scale doesn't count unless the group
// says so.
#pragma once
#include "platform/objects/object.h"

enum class Axis { Horizontal, Vertical };

struct Margins {
    float left = 0, top = 0, right = 0, bottom = 0;
    float Before(Axis axis) const { return axis == Axis::Horizontal ? left : top; }
    float Along(Axis axis) const { return axis == Axis::Horizontal ? left + right : top + bottom; }
};

// The side on which something lies in the room that is left over.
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

// Something changed that a layout depends on: the object's content, its wishes or its children.
void RequestLayout(Object& changed);
// Settles this object's layout, and all others that wait.
void RebuildLayout(Object& object);
void UpdateLayouts();

// Of components whose content wants a size: texts, rows, columns, grids.
class Measured {
  public:
    virtual ~Measured() = default;
    virtual float PreferredSize(Axis axis) = 0;
    virtual float LeastSize(Axis axis) { return PreferredSize(axis); }  // where a row or column has no room for more
};
// The size that an object wants: that of its LayoutItem, else what its content needs, else its own size.
float PreferredSizeOf(const Object& object, Axis axis);

// The wishes of a child to the row, column or grid that it lies in.
class LayoutItem final : public Component {
  public:
    float Preferred(Axis axis) const { return axis == Axis::Horizontal ? width_ : height_; }
    float Minimum(Axis axis) const { return axis == Axis::Horizontal ? minWidth_ : minHeight_; }
    // Its share of what is left, 0 for none.
    float Flexible(Axis axis) const { return axis == Axis::Horizontal ? wide_ : tall_; }
    bool IsFree() const { return free_; }  // steps out of the order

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

    float width_ = 0, height_ = 0;  // 0: what its content needs
    float minWidth_ = 0, minHeight_ = 0;
    float wide_ = 0, tall_ = 0;
    bool free_ = false;
};

// The base of all that places children. A class of its own overrides which ones, what they need, or where they go.
class Arrangement : public Component, public Measured {
  public:
    const Margins& Padding() const { return pad_; }
    void SetPadding(const Margins& pad);
    Alignment GetAlignment() const { return align_; }
    void SetAlignment(Alignment align);
    bool IsReversed() const { return reverse_; }
    void SetReversed(bool reverse);
    // Its own size follows its content. For those that no other arrangement places.
    void SetFits(bool width, bool height);
    bool Works() const { return IsEnabled() && IsCreated() && !IsEnding(); }

    float PreferredSize(Axis axis) override;
    static void Describe();

  protected:
    // The children that are placed, in order: those that are switched on and not free.
    virtual void CollectItems(std::vector<Object*>& items) const;
    // Without padding.
    virtual float ContentSize(Axis axis, const std::vector<Object*>& items) = 0;
    virtual void PlaceItems(Axis axis, const std::vector<Object*>& items, float room) = 0;
    // From the left or top edge, inside the padding.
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
    bool useScale_ = false;  // a child's scale changes the room that it takes
    bool waits_ = false;     // for its layout
    std::vector<Object*> items_;
};

// Children beside or above each other.
class Line : public Arrangement {
  public:
    float Gap() const { return gap_; }
    void SetGap(float gap);
    void SetAlongOnly(bool alongOnly);  // across the line its children keep their own places and sizes
    static void Describe();

  protected:
    explicit Line(Axis axis) : axis_(axis) {}
    float ContentSize(Axis axis, const std::vector<Object*>& items) override;
    void PlaceItems(Axis axis, const std::vector<Object*>& items, float room) override;

  private:
    float SlackOf(const Object& item) const;
    float LeastOf(const Object& item) const;  // by how much it can shrink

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

// Equal cells, row by row from the upper left. A shorter last row keeps to the alignment.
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
    int columns_ = 0;  // 0: as many as there is room for
};
