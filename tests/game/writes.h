// Kills the process in the middle of writing files, or makes writing fail.
#pragma once

// Kills the process just before its n-th change of a file from now on, whether by SQLite or by the game.
void KillAtWrite(int n);

// Makes the next n writes fail with this `errno`, except for those of the simulated backend and store.
void FailWrites(int n, int error);
