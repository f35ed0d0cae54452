// Builds the ground of a location: the surrounding rock, a checkerboard of cells, walls, and the animated decoration
// above the first row. Sizes, margins and pieces are defined in merge_miner_board.lua.
#pragma once
#include <map>
#include <memory>
#include <string>

#include "game/mining/rules/location.h"
#include "game/mining/view/ui_elements_factory.h"

namespace Game::MergeMiner {

// A kind of wall. Offsets are in units; y points up.
struct BoardElementSettings {
    UiElement Element{};
    bool TopMost = false;  // drawn above the other walls
    int Left = 0, Right = 0, Top = 0, Bottom = 0;
    Vector2 PosOffset;
};
struct BoardBuilderSettings {
    Point CellSize, CellSpacing;
    int Left = 0, Right = 0, Top = 0, Bottom = 0;  // margins around the cells
    std::map<std::string, std::shared_ptr<BoardElementSettings>> Walls;
    std::map<int, Vector2> WallMasks;  // position of each mask in its cell

    Point CellSizeWithSpacing() const { return CellSize + CellSpacing; }
    Vector2 CellsDeltaPosition() const { return {static_cast<float>(Left), static_cast<float>(-Top)}; }
};

// Returns which of four masks shows the visible part of an item that is half hidden by a wall: their numbers and
// positions are defined in merge_miner_board.lua. Returns 0 if the cell isn't covered, or if it is rock.
int WallMaskOf(const LocationInfo& location, int cell);

class BoardBuilder {
  public:
    enum Flags {  // what Build() adds
        Back = 1,
        CellsBacks = 2,
        Walls = 4,
        Layout = 8,
        FakeCells = 32,  // an empty object for each cell, for tools that lay out a place
        All = Back | CellsBacks | Walls | Layout,
    };
    // Throws std::runtime_error if the script has no such skin.
    explicit BoardBuilder(int skin);

    Vector2 BoardSize(Point cells) const;
    // Places an object over a block of cells. Its parent must be as large as the board.
    void Place(Object& object, Point corner, Point cells) const;
    // Returns the height of the lowest rows, including the margin below them.
    float HeightFromBelow(int rows) const;

    void Build(const LocationInfo& location, const UiElementsFactory& pieces, Object& ground, int flags = All) const;
    Vector2 PositionOfMask(int mask) const;
    static void Describe();

  private:
    void AddWalls(const LocationInfo& location, const UiElementsFactory& pieces, Object& ground) const;
    std::shared_ptr<BoardBuilderSettings> settings_;
};

}  // namespace Game::MergeMiner
