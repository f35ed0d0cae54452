#pragma once

namespace Game {

// While the player is away: that the energy is back, and after three days that the garden waits.
void ScheduleReminders();

}  // namespace Game
