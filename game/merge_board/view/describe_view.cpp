/*
 * Describes the types of the board's view in a single call, so that the caller needs to know none
 * of the classes.
 */
#include "game/merge_board/view/artwork.h"
#include "game/merge_board/view/cell_popups.h"
#include "game/merge_board/view/chain_level.h"
#include "game/merge_board/view/effects.h"
#include "game/merge_board/view/info_bar.h"
#include "game/merge_board/view/item_view.h"
#include "game/merge_board/view/items_animator.h"
#include "game/merge_board/view/pair_hint.h"
#include "game/merge_board/view/popup_info_handler.h"
#include "game/merge_board/view/rect_blocker.h"
#include "game/merge_board/view/script_board.h"
#include "game/merge_board/view/ui_board_item.h"

// The list is written by hand: a new class is described here only once its call has been added.
void DescribeMergeBoardView() {
    using namespace Game::MergeGames;
    Cell::Describe();
    CellBack::Describe();
    CellPopups::Describe();
    ChainLevel::Describe();
    EffectLayer::Describe();
    InfoBar::Describe();
    ItemsAnimator::Describe();
    PairHintController::Describe();
    // These two are in Game::UI, which the using directive above doesn't cover.
    Game::UI::PopupInfoHandler::Describe();
    Game::UI::PopupMessage::Describe();
    ScriptBoard::Describe();
    SkeletonAnimContainer::Describe();
    ItemView::Describe();
    UiBoardItem::Describe();
    UiHelper::Describe();
    UiRectBlocker::Describe();
}
