// A grid of cells, indexed row by row from the top left corner, and ways to walk through it. The contents of the cells
// are defined elsewhere.
#pragma once
#include <algorithm>
#include <vector>

#include "game/merge_board/items/point.h"

namespace Game::MergeGames {

class CellGrid {
  public:
    explicit CellGrid(Point size) : size_(size) {}

    Point Size() const { return size_; }
    int CellsCount() const { return size_.x * size_.y; }
    Point IndexToPosition(int index) const { return {index % size_.x, index / size_.x}; }
    int PositionToIndex(Point position) const { return position.y * size_.x + position.x; }
    bool IsInside(Point position) const {
        return position.x >= 0 && position.y >= 0 && position.x < size_.x && position.y < size_.y;
    }

    // Calls `use(index)` for each cell exactly `radius` away, clockwise from the one straight above, until it returns
    // true.
    template <class Use>
    void WalkRing(Point centre, int radius, Use use) const;
    // Returns the nearest other cell that `fits` accepts, in the order of WalkRing(), or -1.
    template <class Fits>
    int FindAround(int cell, Fits fits) const;

    // --- Rectangles of cells, given by their upper left cell. Cells beyond the edge of the grid are left out.

    std::vector<int> CellsIn(Point corner, Point size) const;
    // Cells exactly `distance` away from the rectangle, clockwise from the upper left.
    std::vector<int> CellsAround(Point corner, Point size, int distance) const;
    std::vector<int> CellsBeside(Point corner, Point size) const;  // cells that share an edge with it, in that order

  private:
    std::vector<int> Outline(Point corner, Point size, int distance, int beyondCorners) const;

    Point size_;
};

template <class Use>
void CellGrid::WalkRing(Point centre, int radius, Use use) const {
    constexpr int maxRadius = 1000;  // no grid is larger
    if (radius < 1 || radius > maxRadius) return;
    const int r = radius;
    const struct {
        Point from, direction;
        int length;
    } sides[] = {{{0, -r}, {1, 0}, r},       // from the middle of the top row to the right
                 {{r, -r}, {0, 1}, 2 * r},   // down
                 {{r, r}, {-1, 0}, 2 * r},   // to the left
                 {{-r, r}, {0, -1}, 2 * r},  // up
                 {{-1, -r}, {-1, 0}, r}};    // the rest of the top row, from the middle to the left
    for (const auto& side : sides) {
        Point position = centre + side.from;
        for (int step = 0; step < side.length; step++, position = position + side.direction) {
            if (IsInside(position) && use(PositionToIndex(position))) return;
        }
    }
}

template <class Fits>
int CellGrid::FindAround(int cell, Fits fits) const {
    int found = -1;
    for (int radius = 1; radius <= std::max(size_.x, size_.y) && found < 0; radius++) {
        WalkRing(IndexToPosition(cell), radius, [&](int index) {
            if (!fits(index)) return false;
            found = index;
            return true;
        });
    }
    return found;
}

}  // namespace Game::MergeGames
