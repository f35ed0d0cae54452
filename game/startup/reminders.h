#pragma once

namespace Game {

// A step of the start: the phone's reminders, planned anew whenever the player leaves.
void RegisterReminders();

// While the player is away: that the energy is back, and after three days that the garden waits.
void ScheduleReminders();

}  // namespace Game
