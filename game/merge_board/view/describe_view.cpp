#include "game/merge_board/view/cell_popups.h"
#include "game/merge_board/view/effects.h"
#include "game/merge_board/view/merge_game_scene.h"

void DescribeMergeBoardView() {
    using namespace Game::MergeGames;
    Cell::Describe();
    CellBack::Describe();
    CellPopups::Describe();
    EffectLayer::Describe();
    ItemInfoPanel::Describe();
    ItemsAnimator::Describe();
    MergeGameScene::Describe();
    PairHintController::Describe();
    SkeletonAnimContainer::Describe();
    UiBoardItem::Describe();
}
