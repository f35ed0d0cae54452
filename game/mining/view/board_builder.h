// Lays out the ground of a place: rock around it, two kinds of cells by turns, walls, and the life above the first row. The
// script merge_miner_board.lua tells sizes, margins and pieces.
#pragma once
#include "game/mining/rules/location.h"
#include "game/mining/view/ui_elements_factory.h"

namespace Game::MergeGames::MergeMiner {

// The pieces of one kind of wall. Offsets are in units; y points up.
struct BoardElementSettings {
    UiElement Element{};
    bool TopMost = false;  // over the other walls
    int Left = 0, Right = 0, Top = 0, Bottom = 0;
    Vector2 PosOffset;
};
struct BoardBuilderSettings {
    Point CellSize, CellSpacing;
    int Left = 0, Right = 0, Top = 0, Bottom = 0;  // around the cells
    std::map<std::string, std::shared_ptr<BoardElementSettings>> Walls;
    std::map<int, Vector2> WallMasks;  // where each of them lies in its cell
};

// Which of four pictures, merge_miner_board.lua calls them masks, shows what a wall leaves to be seen of a find that lies
// half behind it. 0: nothing of it is covered, or there is only rock.
int WallMaskOf(const LocationInfo& location, int cell);

class BoardBuilder {
  public:
    // Throws std::runtime_error when the script doesn't know such a place.
    explicit BoardBuilder(int skin);

    Vector2 BoardSize(Point cells) const;
    // Puts an object over so many cells of its parent, which is as large as the board.
    void Place(Object& object, Point corner, Point cells) const;
    // The height of so many rows and what lies below them.
    float HeightFromBelow(int rows) const;

    void Build(const LocationInfo& location, const UiElementsFactory& pieces, Object& ground) const;
    Vector2 PlaceOfMask(int mask) const;
    static void Describe();

  private:
    void AddWalls(const LocationInfo& location, const UiElementsFactory& pieces, Object& ground, bool topMost) const;
    std::shared_ptr<BoardBuilderSettings> settings_;
};

}  // namespace Game::MergeGames::MergeMiner
