/*
 * Runs the Describe functions of the mine's view classes in one call. A view class added to the
 * mine needs its own line here to be described together with the others.
 */
#include "game/mining/view/board_builder.h"
#include "game/mining/view/merge_miner_helper.h"
#include "game/mining/view/mine_animator.h"
#include "game/mining/view/ui_cell_action_panel.h"
#include "game/mining/view/ui_prize_panel.h"
#include "game/mining/view/ui_rect_blocker.h"

void DescribeMiningView() {
    using namespace Game::MergeMiner;
    BoardBuilder::Describe();
    MergeMinerHelper::Describe();
    MineAnimator::Describe();
    UiBoardCell::Describe();
    UiBoardItem::Describe();
    UiBoardItemTimer::Describe();
    UiCellActionPanel::Describe();
    UiElementsFactory::Describe();
    UiPrizePanel::Describe();
    UiRectBlocker::Describe();
    UiUnlockItem::Describe();
}
