// The merge board's content, as the script merge_game/merge_game_resources.lua tells it.
#pragma once
#include "game/merge_board/content.h"

namespace Game::MergeGames {

class MergeGameResourceManager final : public IMergeGameBaseResourceManager {
  public:
    // Reads the script. What can't be read is an error line; the settings are none then.
    MergeGameResourceManager();

    const std::shared_ptr<MergeGameSettings>& Settings() const { return settings_; }
    const std::vector<std::shared_ptr<CollectSettings>>& Collections() const { return collections_; }
    using IMergeGameBaseResourceManager::ValidateItem;
    bool ValidateItem(std::string_view type, int level) const override;

  private:
    bool FetchSettings();

    std::shared_ptr<MergeGameSettings> settings_;
    std::set<std::string> keysWithIcons_;
    std::vector<std::shared_ptr<CollectSettings>> collections_;
};

}  // namespace Game::MergeGames
