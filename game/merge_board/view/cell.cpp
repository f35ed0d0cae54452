#include "game/merge_board/view/cell.h"

#include "game/merge_board/rules/merge_rule.h"
#include "game/merge_board/view/effects.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::MergeGames {

void Cell::Initialize(std::shared_ptr<Board> board, int index, ICellTouchHandler& touches) {
    CellView::Initialize(index, touches);
    board_ = std::move(board);
    uiBoardItem_->Host().SetName(fmt::format("citem_{:02}", index));
}

static void PlayEffect(Cell& cell, const Skeleton& effect) {
    if (auto* layer = cell.Host().Root().GetInChildren<EffectLayer>()) layer->Play(effect, cell.Center());
}

void Cell::Describe() {
    Enumeration<UseItemsResult> result("Game.MergeGames.UseItemsResult");
    result.value("CanNotApply", UseItemsResult::CanNotApply);
    result.value("EmptyCell", UseItemsResult::EmptyCell);
    result.value("ExchangeItems", UseItemsResult::ExchangeItems);
    result.value("MergeSameItems", UseItemsResult::MergeSameItems);
    result.value("MergeWithJoker", UseItemsResult::MergeWithJoker);
    result.value("MergeWithScissors", UseItemsResult::MergeWithScissors);
    result.value("ErrorItemsHasMaxLevels", UseItemsResult::ErrorItemsHasMaxLevels);
    result.value("ErrorScissorsMinLevel", UseItemsResult::ErrorScissorsMinLevel);
    // Tells scripts what a drop would do.
    struct Validator {
        explicit Validator(std::shared_ptr<Catalogue<ChainInfo>>) {}  // the chains of the board
    };
    Class<Validator> validator("Game.MergeGames.ItemsUseValidator");
    validator.constructor<std::shared_ptr<Catalogue<ChainInfo>>>();
    validator.method("Validate", +[](Validator&, const BoardItemState& itemOnCursor, const Cell& dragOnCell) {
        return ItemsUseValidator(dragOnCell.board_->Settings()).Validate(itemOnCursor, dragOnCell.State());
    });
    validator.method("MapToBool",
                     +[](Validator&, UseItemsResult result) { return ItemsUseValidator::MapToBool(result); });

    Class<Cell> c("Game.MergeGames.MergeGame.Cell");
    c.bases<Component>();
    c.property("Index", &Cell::Index);
    c.property("BoardItem", +[](Cell& cell) {
        return std::shared_ptr<BoardItemState>(cell.board_, &(*cell.board_)[cell.Index()].Item);
    });
    c.property("HasItem", +[](Cell& cell) { return cell.State().HasItem(); });
    c.property("IsFree", +[](Cell& cell) { return cell.State().IsFree(); });
    c.property("HasAnimation", +[](Cell& cell) { return cell.State().HasAnimation; });
    c.property("RectTransform", +[](Cell& cell) { return Ref<Object>(&cell.Host()); });
    c.method("GetScreenPos", +[](const Cell& cell, const Ref<Canvas>&) { return TheScreen().ToPixels(cell.Center()); });
    c.method("PlayParticlesDropItem", +[](Cell& cell) { PlayEffect(cell, cell.DropItemAnim()); });
    c.method("PlayParticlesMergeItems", +[](Cell& cell) { PlayEffect(cell, cell.MergeItemAnim()); });
    c.parts<&Cell::uiBoardItem_, &Cell::dropItemAnim_, &Cell::mergeItemAnim_>();
}

void CellBack::Describe() {
    Class<CellBack> c("Game.MergeGames.MergeGame.CellBack");
    c.bases<Component>();
    c.field("image", &CellBack::image_).hidden();
}

}  // namespace Game::MergeGames
