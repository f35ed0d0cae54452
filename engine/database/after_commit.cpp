/*
 * Queues follow-up work on the shared connection; an event travels inside its callback, and the
 * analytics manager is looked up only when that runs.
 */
#include "engine/database/after_commit.h"

#include "engine/core/container.h"
#include "engine/database/data_requester.h"

namespace DeduzUrazod {

void AfterCommit(std::function<void()> run, const void* subject) {
    DataRequesterLocal::Connection().AfterCommit(std::move(run), subject);
}

void SendAfterCommit(AnalyticsEvent event) {
    AfterCommit([event = std::move(event)] { Container::Get<IAnalyticsManager>()->Send(event); });
}

}  // namespace DeduzUrazod
