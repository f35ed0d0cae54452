#include "game/orders/story_boxes.h"

#include "engine/core/container.h"
#include "game/economy/player_game.h"
#include "game/orders/tasks_reader.h"

namespace Game::MergeGames {

// Without orders there is no story, and boxes give the items of their own list. So does a suitcase that is opened after
// the last day. It doesn't begin a day that is added later, whose orders need the contents of a suitcase of its own.
int StoryBoxes::SearchGameDayTaskEmitters(int start) {
    if (!resources_->Orders()) return -1;
    const auto story = resources_->Orders()->Reader();
    const int found = story->SearchGameDayTaskEmitters(start), days = story->GetGameDayTasksCount();
    const auto player = Container::Get<IPlayerGame>();
    if (found < 0 && days > 0) player->SetDayTask(std::min(player->DayTask(), days - 1));
    return found;
}
std::vector<BoardItem> StoryBoxes::ReadGameDayTaskEmitters(int day) {
    return resources_->Orders()->Reader()->ReadGameDayTaskEmitters(day);
}
int StoryBoxes::GetBoxDayTask() { return Container::Get<IPlayerGame>()->BoxDayTask(); }
void StoryBoxes::SetBoxDayTask(int day) { Container::Get<IPlayerGame>()->SetBoxDayTask(day); }

}  // namespace Game::MergeGames
