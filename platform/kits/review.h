// The store's dialog for rating the game. Both steps throw a KitError if the store refuses. The store never reports
// whether the player has left a rating.
#pragma once
#include "platform/base/task.h"

namespace pond::review {

Task<> Request();  // must come first
Task<> Launch();   // completes when the dialog is closed

}  // namespace pond::review
