// Rows of leaderboards.
#pragma once
#include <string>
#include <vector>

#include "engine/services/tournaments/tournament.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::GameEvents {

// The rank: the first ones have labels of their own, all others share one.
class LeaderboardItemUIRank : public Component {
  public:
    virtual void SetRank(int rank);
    static void Describe();

  protected:
    std::vector<Ref<Text>> rankText_;  // labels of the first ranks
    Ref<Text> defText_;
};

class LeaderboardItemUIBase : public Component {
  public:
    void Setup(const LeaderboardItem& item, const std::string& defPlayerName);
    void SetupAsPlayer(const LeaderboardItem& item, const std::string& curPlayerName);
    void UpdatePlayerName(const std::string& name) { playerNameText_->SetPlainText(name); }
    void SetVisible(bool isVisible) { content_->SetActive(isVisible); }
    void SetRaycast(bool takesFingers) { raycastBlocker_->SetTakesPointer(takesFingers); }
    void SetShift(float up) { content_->SetAnchoredPosition({0, up}); }  // above its regular place
    void FillAnim(int rank) { rankPanel_->SetRank(rank); }               // shows the rank during the climb
    void Land();                                                         // the row has reached its place
    static void Describe();

  private:
    void SetInfo(const LeaderboardItem& item, const std::string& name);

    Ref<LeaderboardItemUIRank> rankPanel_;
    Ref<Text> playerNameText_, scoreText_;
    Ref<Image> face_, raycastBlocker_;
    Ref<Object> content_, landed_;
};

}  // namespace Game::GameEvents
