// Creates the pieces of which the mine's boards consist. Each kind has a template for each of the six locations.
#pragma once
#include <vector>

#include "platform/objects/object.h"

namespace Game::MergeMiner {

// The values are those of merge_miner_board.lua.
enum class UiElement {
    ItemsMark = 1,  // this and the next three are marks over an item: see UiBoardItem
    ItemFill = 2,
    TaskMark = 3,
    TimerPanel = 4,
    CellBack1 = 5,
    CellBack2 = 6,
    BoardBack = 10,
    BoardWall1 = 11,  // spans any number of cells; the other walls span one
    BoardWall1L = 12,
    BoardWall1R = 13,
    BoardWall1T = 14,
    BoardWall2 = 15,
    BoardWallX = 16,
    BoardWallC1 = 17,
    BoardWallC2 = 18,
    BoardWallC3 = 19,
    BoardWallC4 = 20,
    BoardWallT1 = 21,
    BoardWallT2 = 22,
    BoardWallT3 = 23,
    BoardWallT4 = 24,
    BoardShadow = 25,  // below fog
    BoardFog1 = 26,
    BoardFog2 = 27,
    BoardFog3 = 28,
};

class UiElementsFactory final : public Component {
  public:
    // `skin` starts at 0; a kind that looks the same everywhere has a single template. Returns null and logs an error
    // if the kind has none.
    Object* Create(UiElement element, int skin, Object& parent) const;
    static void Describe();

  private:
    std::vector<Ref<Object>> boardBack_, cellBack1_, cellBack2_, boardWall1_, boardWall1L_, boardWall1R_, boardWall1T_,
        boardWall2_, boardWallC1_, boardWallC2_, boardShadow_, boardFog1_, boardFog2_, boardFog3_;
    std::vector<Ref<Object>> boardWallX_, boardWallC3_, boardWallC4_, boardWallT1_, boardWallT2_, boardWallT3_,
        boardWallT4_;  // for locations with more kinds of walls
};

}  // namespace Game::MergeMiner
