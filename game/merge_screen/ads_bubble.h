// Decides, by the remote configuration, whether merges may leave bubbles and whether an ad may open one.
#pragma once
#include <optional>

#include "game/settings/remote_models.h"
#include "platform/base/owner.h"

namespace Game::MergeGames {

class AdsBubbleController final : public Owner {
  public:
    AdsBubbleController();
    bool CanShowBubbles() const;
    bool CanOpenBubbleByAds(int bubblePrice) const;
    void OpenBubbleByAds();  // counts a bubble opened by an ad

  private:
    void ReadSettings();
    std::optional<AdsBubbleRemoteConfig> settings_;
};

}  // namespace Game::MergeGames
