// Of the phone: it notes when the game's main thread answers nobody for too long.
#pragma once
#include <string>

namespace watchdog {

struct Limits {  // milliseconds
    int checkInterval = 100, warningTimeout = 3000, anrTimeout = 4000, maxTimeout = 4800;
};
void Start();
void SetLimits(const Limits& limits);
void SetLabel(const std::string& label);  // what the program does, for the notes
void Stop();

}  // namespace watchdog
