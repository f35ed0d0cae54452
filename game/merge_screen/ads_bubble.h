// Whether merges may leave bubbles at all, and whether an ad may open one, as the remote configuration says.
#pragma once
#include "game/settings/remote_models.h"
#include "platform/base/owner.h"

namespace Game::MergeGames {

class AdsBubbleController final : public Owner {
  public:
    AdsBubbleController();
    bool CanShowBubbles() const;
    bool CanOpenBubbleByAds(int bubblePrice) const;
    void OpenBubbleByAds();  // one was opened so

  private:
    void ReadSettings();
    AdsBubbleRemoteConfig settings_;
};

}  // namespace Game::MergeGames
