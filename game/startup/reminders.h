#pragma once

namespace Game {

// Startup step: registers local notifications, which are rescheduled whenever the player leaves the game.
void RegisterReminders();

// Schedules notifications for the player's absence: when the energy is full, and an invitation every three days.
void ScheduleReminders();

}  // namespace Game
