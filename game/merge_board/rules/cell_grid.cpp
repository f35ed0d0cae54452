/*
 * Turns rectangles into lists of cell indexes, leaving out positions beyond the grid's edge.
 * CellsAround and CellsBeside both have Outline walk the four sides and differ in whether it
 * passes the corners.
 */
#include "game/merge_board/rules/cell_grid.h"

namespace Game::MergeGames {

std::vector<int> CellGrid::CellsIn(Point corner, Point size) const {
    std::vector<int> cells;
    for (int y = 0; y < size.y; y++) {
        for (int x = 0; x < size.x; x++) {
            if (IsInside(corner + Point(x, y))) cells.push_back(PositionToIndex(corner + Point(x, y)));
        }
    }
    return cells;
}

std::vector<int> CellGrid::CellsAround(Point corner, Point size, int distance) const {
    return Outline(corner, size, distance, distance);
}
std::vector<int> CellGrid::CellsBeside(Point corner, Point size) const { return Outline(corner, size, 1, 0); }

// Cells around a rectangle. `beyondCorners` is how far the rows above and below extend beyond it on both sides.
std::vector<int> CellGrid::Outline(Point corner, Point size, int distance, int beyondCorners) const {
    const auto [x, y] = corner;
    const int right = x + size.x - 1, bottom = y + size.y - 1, d = distance, c = beyondCorners;
    // The columns start and stop one cell short of the rows, so no corner is listed twice. Around
    // a single cell at distance 1, the rows give three cells each and the columns one each, 8 in
    // all. With `beyondCorners` 0 each row shrinks to one cell, which leaves 4.
    const struct {
        Point from, direction;
        int length;
    } sides[] = {{{x - c, y - d}, {1, 0}, size.x + 2 * c},
                 {{right + d, y - d + 1}, {0, 1}, size.y + 2 * d - 2},
                 {{right + c, bottom + d}, {-1, 0}, size.x + 2 * c},
                 {{x - d, bottom + d - 1}, {0, -1}, size.y + 2 * d - 2}};
    std::vector<int> cells;
    for (const auto& side : sides) {
        Point position = side.from;
        for (int step = 0; step < side.length; step++, position = position + side.direction) {
            if (IsInside(position)) cells.push_back(PositionToIndex(position));
        }
    }
    return cells;
}

}  // namespace Game::MergeGames
