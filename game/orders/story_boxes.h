// The contents of the story's suitcase: the emitters for the next story day that needs new ones.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/rules/board_item.h"

namespace Game::MergeGames {

class StoryBoxes final : public IBoxItemsSource {
  public:
    // `itemOfBox` returns items for boxes whose contents the scene's script chooses.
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
