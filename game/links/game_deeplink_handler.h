// Grants the contents of links: rewards immediately, and gifts through a window, once per player.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/database/purchases.h"
#include "game/links/deeplink.h"
#include "game/links/link_intake.h"
#include "game/rewards/reward.h"
#include "platform/types/persisted_json.h"

namespace Game {

class Gift {
  public:
    // Returns nullopt if the link isn't a gift, or is empty.
    static std::optional<Gift> TryCreate(const Deeplink& link);

    int64_t Id = 0;  // creation time, in Unix seconds
    std::shared_ptr<Game::Reward> Reward;
    // Returns whether the gift is for this player and hasn't expired.
    bool IsValidFor(const std::string& playerId) const;

  private:
    int64_t lifetime_ = 0;  // seconds; 0: unlimited
    std::string playerId_;  // empty: for all players
};

class IGameDeeplinkHandler {
  public:
    virtual ~IGameDeeplinkHandler() = default;
    virtual void HandleDeeplink(const std::string& content) = 0;  // without the scheme
};

class GameDeeplinkHandler final : public Owner, public IGameDeeplinkHandler {
  public:
    // Both arguments may be null.
    GameDeeplinkHandler(const std::shared_ptr<IDeeplinkProvider>& links,
                        const std::shared_ptr<IInAppMessagesHandler>& messages);
    void HandleDeeplink(const std::string& content) override;

  private:
    void OnLaunchDeepLink(const std::string& link);
    Task<> FollowStoredLinks();
    void Store(const std::string& link);
    static bool Give(const Reward& reward);
    bool CanBeTaken(const Gift& gift) const;
    void Offer(const Gift& gift, const std::string& link);
    void Give(const Gift& gift);
    void Forget(const Gift& gift);  // doesn't offer it in the next run

    GiftsDbAccess gifts_;
    PersistedJson<std::map<int64_t, std::string>> offered_;  // links of gifts that haven't been taken yet, by gift ID
    std::set<int64_t> shown_;                                // IDs of those that this run has offered
    PersistedJson<std::vector<std::string>> later_;          // links that wait, if need be for the next run
};

}  // namespace Game
