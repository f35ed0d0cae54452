// Plays the sessions in a file of steps: see steps.h.
#pragma once
#include "platform/app/options.h"

namespace pond::app {

class Game;

// Returns the exit status: 0 if all steps have succeeded.
int PlaySessions(const Options& options, Game& game);

}  // namespace pond::app
