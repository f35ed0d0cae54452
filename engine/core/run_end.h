// The end of a run, shared by the game and by tests that start a part of it. Global state of a run registers
// its cleanup in the file that defines it:
//     const AtRunEnd cleanup(RunEnd::AfterServices, &HandlersHolder::DestroyObject);
// Services need no cleanup of their own: see IDisposable in container.h.
#pragma once

namespace DeduzUrazod {

// When something is cleaned up, in this order.
enum class RunEnd {
    BeforeServices,  // what needs services or scripts until it ends
    Services,        // all of the Container
    AfterServices,   // what services may use until they are destroyed
    Database,
    AfterDatabase,  // what reports that the database couldn't be closed
};

struct AtRunEnd {
    AtRunEnd(RunEnd when, void (*cleanup)());
};

// May be called again: the second call does nothing.
void EndRun();

}  // namespace DeduzUrazod
