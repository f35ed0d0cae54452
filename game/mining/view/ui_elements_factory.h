// Creates the pieces of which the mine's boards consist. Most kinds have a template for each of the six locations.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "platform/objects/object.h"

namespace Game::MergeMiner {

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
    std::map<std::string, std::vector<Ref<Object>>> templates_;  // by the name of the kind
};

}  // namespace Game::MergeMiner
