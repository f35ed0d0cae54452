// The story's suitcase, which brings the emitters of the next day that has some.
#pragma once
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/rules/board_item.h"

namespace Game::MergeGames {

class StoryBoxes final : public IBoxItemsSource {
  public:
    // `itemOfBox` is asked for boxes whose items the scene's script chooses, by the box's level.
    StoryBoxes(std::shared_ptr<IMergeGameResourceManager> resources,
               std::function<std::optional<BoardItem>(int boxLevel)> itemOfBox)
        : resources_(std::move(resources)), itemOfBox_(std::move(itemOfBox)) {}
    int SearchGameDayTaskEmitters(int start) override;
    std::vector<BoardItem> ReadGameDayTaskEmitters(int day) override;
    int GetBoxDayTask() override;
    void SetBoxDayTask(int day) override;
    std::optional<BoardItem> GetItemFromItemsBox(int boxLevel) override { return itemOfBox_(boxLevel); }

  private:
    std::shared_ptr<IMergeGameResourceManager> resources_;
    std::function<std::optional<BoardItem>(int)> itemOfBox_;
};

}  // namespace Game::MergeGames
