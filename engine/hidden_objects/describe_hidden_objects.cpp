#include "engine/hidden_objects/ho_location.h"

namespace DeduzUrazod {

void DescribeHiddenObjects() {
    HOSettingsBase::Describe();
    AbstractHoLocation::Describe();
    SearchTask::Describe();
    HoLocation::Describe();
}

}  // namespace DeduzUrazod
