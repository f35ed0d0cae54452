// News of the player's action for others: told once the outermost open unit of work is stored, at once where none is
// open, and never when it is undone.
#pragma once
#include <functional>

#include "engine/core/analytics.h"

namespace DeduzUrazod {

// Of several with one `subject` only the last runs.
void AfterCommit(std::function<void()> run, const void* subject = nullptr);

void SendAfterCommit(AnalyticsEvent event);

}  // namespace DeduzUrazod
