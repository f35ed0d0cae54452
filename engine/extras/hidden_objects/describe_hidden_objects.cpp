/*
 * Describes the types of the hidden-object search by running their static Describe() functions one
 * after another. A type without a call here stays undescribed unless another type's Describe()
 * covers it, as HOSettingsBase's does for IHOSettings.
 */
#include "engine/extras/hidden_objects/inventory.h"
#include "engine/extras/hidden_objects/items_random_generator.h"
#include "engine/extras/hidden_objects/search_panel.h"
#include "engine/extras/hidden_objects/ui_panels.h"

using namespace DeduzUrazod;

void DescribeHiddenObjects() {
    HOSettingsBase::Describe();
    HiddenObjectBase::Describe();
    ItemsRandomGenerator::Describe();
    InventoryItem::Describe();
    Inventory::Describe();
    PanelItemAbstract::Describe();
    PanelItemsPrefabsContainer::Describe();
    PanelContentBase::Describe();
    TaskPanel::Describe();
    AbstractHoLocation::Describe();
    PanelInventoryItem::Describe();
    TaskTextBase::Describe();
    TaskImageBase::Describe();
    UIPanelsHandler::Describe();
}
