// Kills the process in the middle of what it writes.
#pragma once

// The process dies just before its n-th write to a file from now on, be it by SQLite or by the game.
void KillAtWrite(int n);
