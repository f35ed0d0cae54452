/*
 * Stores a new, non-negative difficulty before it raises the event, so that a handler that reads
 * Difficulty() already gets the new value.
 */
#include "game/orders/task_settings.h"

#include "platform/types/describe.h"

namespace Game::MergeGames {

bool TaskSettingsProvider::ChangeDifficulty(int value) {
    if (value == difficulty_ || value < 0) return false;
    difficulty_ = value;
    OnSettingsChanged.Raise();
    return true;
}

void TaskSettings::Describe() {
    Class<TaskSettings> c("Game.MergeGames.MergeGame.TaskSettings");
    c.field("Difficulty", &TaskSettings::Difficulty).json("difficulty");
}

}  // namespace Game::MergeGames
