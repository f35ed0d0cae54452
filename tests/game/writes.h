// Kills the process in the middle of writing files.
#pragma once

// Kills the process just before its n-th change of a file from now on, whether by SQLite or by the game.
void KillAtWrite(int n);
