// Rows of tables in which players are compared.
#pragma once
#include "engine/services/tournaments/tournament.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::GameEvents {

// A place: the first ones have something of their own, all others a number.
class LeaderboardItemUIRank : public Component {
  public:
    virtual void SetRank(int rank);
    static void Describe();

  protected:
    std::vector<Ref<Text>> rankText_;  // of the first places
    Ref<Text> defText_;
};

class LeaderboardItemUIBase : public Component {
  public:
    void Setup(const DeduzUrazod::LeaderboardItem& item, const std::string& defPlayerName);
    void SetupAsPlayer(const DeduzUrazod::LeaderboardItem& item, const std::string& curPlayerName);
    void UpdatePlayerName(const std::string& name) { playerNameText_->SetPlainText(name); }
    void SetVisible(bool isVisible) { content_->SetActive(isVisible); }
    void SetRaycast(bool takesFingers) { raycastBlocker_->SetTakesPointer(takesFingers); }
    void SetShift(float up) { content_->SetAnchoredPosition({0, up}); }  // from where it belongs
    void FillAnim(int rank) { rankPanel_->SetRank(rank); }               // while it moves
    void Land();                                                         // it has climbed to its place
    static void Describe();

  private:
    void SetInfo(const DeduzUrazod::LeaderboardItem& item, const std::string& name);

    Ref<LeaderboardItemUIRank> rankPanel_;
    Ref<Text> playerNameText_, scoreText_;
    Ref<Image> face_, raycastBlocker_;
    Ref<Object> content_, landed_;
};

}  // namespace Game::GameEvents
