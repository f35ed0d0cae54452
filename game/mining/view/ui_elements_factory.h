// Creates the pieces of which the mine's boards consist. Each kind has a template for each of the six locations.
#pragma once
#include <vector>

#include "platform/objects/object.h"

namespace Game::MergeMiner {

// Scripts know all of these. The factory only creates the pieces of the ground and the fog.
enum class UiElement {
    Item,
    ItemsMark,  // this and the next three are marks over an item: see UiBoardItem
    ItemFill,
    TaskMark,
    TimerPanel,
    CellBack1,
    CellBack2,
    BoardCell,
    BoardCellWithMask,
    RectBlocker,
    BoardBack,
    BoardWall1,  // spans any number of cells; the other walls span one
    BoardWall1L,
    BoardWall1R,
    BoardWall1T,
    BoardWall2,
    BoardWallX,
    BoardWallC1,
    BoardWallC2,
    BoardWallC3,
    BoardWallC4,
    BoardWallT1,
    BoardWallT2,
    BoardWallT3,
    BoardWallT4,
    BoardShadow,  // below fog
    BoardFog1,
    BoardFog2,
    BoardFog3,
    EmitterCoin,
    CellDrop,
    CellMergeItems,
};

class UiElementsFactory final : public Component {
  public:
    // Both log an error and return null if the factory has no template of this kind. `skin` starts at 0; a kind that
    // looks the same everywhere has a single template.
    Object* GetTemplate(UiElement element, int skin) const;
    Object* Create(UiElement element, int skin, Object& parent) const;
    static void Describe();

  private:
    std::vector<Ref<Object>> boardBack_, cellBack1_, cellBack2_, boardWall1_, boardWall1L_, boardWall1R_, boardWall1T_,
        boardWall2_, boardWallC1_, boardWallC2_, boardShadow_, boardFog1_, boardFog2_, boardFog3_;
    std::vector<Ref<Object>> boardWallX_, boardWallC3_, boardWallC4_, boardWallT1_, boardWallT2_, boardWallT3_,
        boardWallT4_;  // for locations with more kinds of walls
};

}  // namespace Game::MergeMiner
