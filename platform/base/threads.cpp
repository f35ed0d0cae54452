/*
 * Wraps the pthread calls that name the calling thread and register fork handlers.
 */
#include "platform/base/threads.h"

#include <pthread.h>

namespace pond {

void NameThisThread(const char* name) { pthread_setname_np(pthread_self(), name); }

void AroundFork(void (*before)(), void (*after)()) { pthread_atfork(before, after, after); }

}  // namespace pond
