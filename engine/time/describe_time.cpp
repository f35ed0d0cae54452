#include "engine/time/server_time.h"
#include "engine/time/time_tools.h"

namespace DeduzUrazod {

void DescribeTime() {
    TimeService::Describe();
    TimeTools::Describe();
}

}  // namespace DeduzUrazod
