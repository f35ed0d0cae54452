// The store's own window in which players rate the game. Both steps end with a KitError when the store refuses; whether
// the player has rated is never told.
#pragma once
#include "platform/base/task.h"

namespace review {

Task<> Request();  // first
Task<> Launch();   // until the window has closed

}  // namespace review
