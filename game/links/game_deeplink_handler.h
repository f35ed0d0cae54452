// What links bring: a reward at once, or a gift in its window, which each player can take once.
#pragma once
#include "engine/database/purchases.h"
#include "game/links/deeplink.h"
#include "game/links/link_intake.h"
#include "game/rewards/reward.h"

namespace Game {

class Gift {
  public:
    // Nothing for a link that isn't a gift, or has nothing in it.
    static std::optional<Gift> TryCreate(const Deeplink& link);

    int64_t Id = 0;  // when it was made, in Unix seconds
    std::shared_ptr<Game::Reward> Reward;
    // It is for this player and hasn't waited too long.
    bool IsMeantNow(const std::string& playerId) const;

  private:
    int64_t lifetime_ = 0;  // seconds; 0: for ever
    std::string playerId_;  // empty: for anybody
};

class IGameDeeplinkHandler {
  public:
    virtual ~IGameDeeplinkHandler() = default;
    virtual void HandleDeeplink(const std::string& content) = 0;  // without the scheme
};

class GameDeeplinkHandler final : public Owner, public IGameDeeplinkHandler {
  public:
    // Either may be missing.
    GameDeeplinkHandler(const std::shared_ptr<IDeeplinkProvider>& links,
                        const std::shared_ptr<IInAppMessagesHandler>& messages);
    ~GameDeeplinkHandler() override;
    void HandleDeeplink(const std::string& content) override;

  private:
    void OnLaunchDeepLink(const std::string& link);
    static bool Give(const Reward& reward);
    void Offer(const Gift& gift, const std::string& link);
    void Give(const Gift& gift);

    DeduzUrazod::GiftsDbAccess gifts_;
    std::map<int64_t, std::string> offered_;  // the links of gifts that nobody has taken yet, by the gift's id
    std::vector<std::string> later_;          // links of rewards for the next run
};

}  // namespace Game
