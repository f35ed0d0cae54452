/*
 * Gathers the garden, trophy and collection classes behind one call: DescribeDecor() runs their
 * static Describe() functions in turn. A new class has to be added to the list to be described
 * with them.
 */
#include "game/decor/area_background.h"
#include "game/decor/decor_locations_manager.h"
#include "game/decor/stage_points.h"
#include "game/decor/ui_decor_location.h"
#include "game/decor/ui_trophy_location.h"
#include "game/decor/win_collections.h"

using namespace Game;

void DescribeDecor() {
    AreaBackground::Describe();
    CollectionItem::Describe();
    CollectionView::Describe();
    DecorLocationsManager::Describe();
    StagePoints::Describe();
    UiDecorActionSpot::Describe();
    UiDecorLocation::Describe();
    UiDecorStage::Describe();
    UiTrophyItem::Describe();
    UiTrophyLocation::Describe();
    Windows::CollectionTab::Describe();
    Windows::WinCollections::Describe();
}
