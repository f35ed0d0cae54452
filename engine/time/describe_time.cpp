#include "engine/time/event_scheduler.h"
#include "engine/time/server_time.h"
#include "engine/time/time_tools.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
void DescribeSessions();
}
using namespace DeduzUrazod;

void DescribeTime() {
    DescribeSessions();
    Class<ITimersScheduler> timers("DeduzUrazod.ITimersScheduler");
    EventScheduler::Describe();
    TimeService::Describe();
    TimeTools::Describe();
}
