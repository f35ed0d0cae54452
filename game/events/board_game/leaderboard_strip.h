// The picnic's leaderboard: a row of cards, one per player, best first. Cards slide when ranks change, and the view
// follows the player's own card.
//     strip_->Setup(*scoreItem_, *scoreItemPlayer_, name);
//     strip_->Show(event->Table(), false);  // after each roll with true
#pragma once
#include <map>
#include <string>

#include "game/hud/leaderboard_rows.h"
#include "platform/base/animations.h"
#include "platform/ui/layout.h"
#include "platform/ui/scroll_view.h"

namespace Game::GameEvents {

// The first ranks have rosettes, the others a number on a disc.
class BoardGameLeaderboardItemUIRank final : public LeaderboardItemUIRank {
  public:
    void SetRank(int rank) override;
    static void Describe();

  private:
    Ref<Object> noPlaceBack_;
    Ref<Image> rankImage_;
    std::string imageNameTemplate_;  // "contests:rank_{0}"
};

class BGLeaderboardItemUI final : public LeaderboardItemUIBase {
  public:
    static void Describe();
};

class HorizontalLeaderboardHandler final : public Component {
  public:
    void Setup(const BGLeaderboardItemUI& card, const BGLeaderboardItemUI& ownCard, const std::string& defaultName);
    void SetPlayerName(const std::string& name);
    // Cards that are still moving from the last call jump to their final positions first.
    void Show(const Leaderboard& table, bool isMoving);
    Object* OwnCard() const;  // null before the first table
    static void Describe();

  private:
    using Cards = std::map<std::string, Ref<BGLeaderboardItemUI>>;
    BGLeaderboardItemUI& CardOf(const LeaderboardItem& item, bool isOwn);
    void Fill(const Leaderboard& table);
    void Move(Object& card, float from, int steps);
    void Grow(Object& card);
    void Follow(float seconds);

    Ref<ScrollView> scrollRect_;
    Ref<Row> contentLayoutGroup_;
    const BGLeaderboardItemUI* card_ = nullptr;  // cards are copies of this one, or of `ownCard_` for the player
    const BGLeaderboardItemUI* ownCard_ = nullptr;
    std::string defaultName_, playerName_;
    Cards cards_;  // by player id
    Ref<BGLeaderboardItemUI> own_;
    Animations animations_{*this};
};

}  // namespace Game::GameEvents
