// Loads the pictures of something that is about to appear, so that no frame has to wait for them.
//     co_await LoadShownPictures(window);   // then start its animation
#pragma once
#include "platform/base/task.h"
#include "platform/objects/object.h"

namespace DeduzUrazod {

// Completes when all pictures shown by an object and everything below it are loaded, which is immediately if they
// already are. Threads decode them, and the main thread uploads them in short steps. Waits for 0.3 seconds at most,
// since other pictures may be loading at the same time, and never offscreen, where frames must not depend on the
// machine's speed. Pictures that aren't loaded by then are loaded when they are drawn.
Task<> LoadShownPictures(Object& tree);

}  // namespace DeduzUrazod
