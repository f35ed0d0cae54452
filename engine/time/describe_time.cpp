/*
 * Registers the types of the time folder under the names by which scripts know them. DescribeTime
 * is the entry point: it handles the timer interfaces here and calls the Describe functions of the
 * other types, which sit next to their code.
 */
#include "engine/time/event_scheduler.h"
#include "engine/time/server_time.h"
#include "engine/time/stored_timer.h"
#include "engine/time/time_tools.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
// Defined in session_manager.cpp, whose header doesn't declare it. A new name or parameter list
// must be changed in both places, or linking fails.
void DescribeSessions();
}
using namespace DeduzUrazod;

// Describes the interfaces rather than StoredTimer, so scripts depend only on the virtual methods.
// A method added to an interface stays unknown to scripts until it is listed here too.
static void DescribeTimers() {
    Class<IScheduledTimer> timer("DeduzUrazod.IScheduledTimer");
    timer.property("Name", &IScheduledTimer::Name);
    timer.property("IsActive", &IScheduledTimer::IsActive);
    timer.property("TotalSeconds", &IScheduledTimer::TotalSeconds);
    timer.property("TotalTime", &IScheduledTimer::TotalTime);
    timer.property("Repeatable", &IScheduledTimer::Repeatable);
    timer.property("FinishTime", &IScheduledTimer::FinishTime);
    timer.property("OnFinish", &IScheduledTimer::OnFinish);
    timer.property("SubtimerEvent", &IScheduledTimer::SubtimerEvent);
    timer.property("IsSubtimerActive", &IScheduledTimer::IsSubtimerActive);
    timer.method("GetTimeRemains", &IScheduledTimer::GetTimeRemains);
    timer.method("Start", &IScheduledTimer::Start);
    timer.method("Stop", &IScheduledTimer::Stop);
    timer.method("ChangeTime", &IScheduledTimer::ChangeTime);
    timer.method("ChangeSubtimerPeriod", &IScheduledTimer::ChangeSubtimerPeriod);
    timer.method("AddFinishHandler", &IScheduledTimer::AddFinishHandler);
    timer.method("RemoveFinishHandler", &IScheduledTimer::RemoveFinishHandler);
    timer.method("GetHandlerCallsCount", &IScheduledTimer::GetHandlerCallsCount);
    timer.method("GetAndResetHandlerCallsCount", &IScheduledTimer::GetAndResetHandlerCallsCount);
    timer.method("GetAndResetDefaultHandlerCallsCount", &IScheduledTimer::GetAndResetDefaultHandlerCallsCount);

    Class<ITimersScheduler> timers("DeduzUrazod.ITimersScheduler");
    timers.property("AllTimers", &ITimersScheduler::AllTimers);
    timers.method("CreateTimer", &ITimersScheduler::CreateTimer);
    timers.method("GetOrCreateTimer", &ITimersScheduler::GetOrCreateTimer).optional();
    timers.method("GetTimer", &ITimersScheduler::GetTimer);
    timers.method("TryGetTimer", &ITimersScheduler::TryGetTimer);
    timers.method("DeleteTimer", &ITimersScheduler::DeleteTimer);
}

void DescribeTime() {
    DescribeSessions();
    DescribeTimers();
    // Registers the database columns of the timer and handler rows. The methods of a timer are
    // covered by DescribeTimers.
    StoredTimer::Describe();
    EventScheduler::Describe();
    TimeService::Describe();
    TimeTools::Describe();
}
