// Runs follow-up code, such as analytics, after the player's action is stored: when the outermost open unit of work is
// committed, or at once if none is open. Never runs if the action is rolled back.
#pragma once
#include <functional>

#include "engine/core/analytics.h"

namespace DeduzUrazod {

// Of several calls with the same `subject`, only the last one runs.
void AfterCommit(std::function<void()> run, const void* subject = nullptr);

void SendAfterCommit(AnalyticsEvent event);

}  // namespace DeduzUrazod
