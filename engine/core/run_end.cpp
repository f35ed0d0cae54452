/*
 * Keeps cleanup functions sorted by RunEnd and calls them in that order.
 */
#include "engine/core/run_end.h"

#include <map>

namespace DeduzUrazod {

static std::multimap<RunEnd, void (*)()>& Cleanups() {
    // Created on first use, because static AtRunEnd objects may register before this file's own
    // statics are initialized.
    static std::multimap<RunEnd, void (*)()> cleanups;
    return cleanups;
}

AtRunEnd::AtRunEnd(RunEnd when, void (*cleanup)()) { Cleanups().emplace(when, cleanup); }

void EndRun() {
    for (const auto& [when, cleanup] : Cleanups()) cleanup();
}

}  // namespace DeduzUrazod
