// What the standard library can't do with threads and processes.
#pragma once
#include "platform/base/namespace.h"

namespace pond {

// Whether the program has ended and only waits for its threads: no frame will run any more.
bool IsProgramEnding();

void NameThisThread(const char* name);  // as debuggers and crash reports show it; at most 15 characters

// Calls `before` before each fork(), and `after` after it in both processes. For mutexes: one that another thread holds
// would stay locked in the child forever.
void AroundFork(void (*before)(), void (*after)());

}  // namespace pond
