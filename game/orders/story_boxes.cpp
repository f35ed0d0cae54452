#include "game/orders/story_boxes.h"

#include "engine/core/container.h"
#include "game/economy/player_game.h"
#include "game/orders/tasks_reader.h"

namespace Game::MergeGames {

using DeduzUrazod::Container;

// Without orders there is no story, and boxes give the items of their own list.
int StoryBoxes::SearchGameDayTaskEmitters(int start) {
    return resources_->Orders() ? resources_->Orders()->Reader()->SearchGameDayTaskEmitters(start) : -1;
}
std::vector<BoardItem> StoryBoxes::ReadGameDayTaskEmitters(int day) {
    return resources_->Orders()->Reader()->ReadGameDayTaskEmitters(day);
}
int StoryBoxes::GetBoxDayTask() { return Container::Get<IPlayerGame>()->BoxDayTask(); }
void StoryBoxes::SetBoxDayTask(int day) { Container::Get<IPlayerGame>()->SetBoxDayTask(day); }

}  // namespace Game::MergeGames
