/*
 * Runs the Describe() functions of the hidden-object types in one call, AbstractHoLocation before
 * HoLocation, which names it as a base.
 */
#include "engine/hidden_objects/ho_location.h"
#include "engine/hidden_objects/inventory.h"

namespace DeduzUrazod {

void DescribeHiddenObjects() {
    HOSettingsBase::Describe();
    Inventory::Describe();
    AbstractHoLocation::Describe();
    SearchTask::Describe();
    HoLocation::Describe();
}

}  // namespace DeduzUrazod
