// The buttons that lead to the tournaments, and the cards on the ribbon that show the player's progress.
#pragma once
#include <cstdint>
#include <memory>

#include "game/events/game_event_card.h"
#include "game/tournaments/tournament_kinds.h"

namespace Game::GameEvents {

// Matches both endgame tournaments, whatever event name the template sets.
class EndgameTournamentButton : public GameEventButton {
  public:
    static void Describe();

  protected:
    bool IsMatchingEvent(const IGameEventInfo& event) const override {
        return event.Type() == GameEventType::EndgameTournament;
    }
};
// Visible only after the player has joined. The points of each order fly to it.
class EndgameTournamentSceneButton final : public EndgameTournamentButton {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    bool IsMatchingEvent(const IGameEventInfo& event) const override;

  private:
    void OnPointsThrown(Vector2 from);

    Ref<Object> pointsIcon_;
    Animations movements_{*this};
};

// A card with the progress towards joining.
class TournamentPanel : public GameEventCard {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEventChanged() override;
    void UpdateInfo() override;
    virtual void OnJoined() { UpdateEvent(); }
    virtual void ShowChange();  // animates the change of the progress
    void OnPointsCounted();

    std::shared_ptr<TournamentEvent> tournament_;
    Task<> filling_;

  private:
    void OnJoinProgress(int64_t) { OnPointsCounted(); }
    void OnPointsThrown(Vector2 from);

    Ref<Object> pointsIcon_;
};
class EndgameTournamentPanel final : public TournamentPanel {
  public:
    static void Describe();

  protected:
    bool IsMatchingEvent(const IGameEventInfo& event) const override;
};
// Once the player has joined, the card shows the progress towards the next gift.
class MergeTournamentPanel final : public TournamentPanel {
  public:
    static void Describe();

  protected:
    bool IsMatchingEvent(const IGameEventInfo& event) const override;
    void OnEventChanged() override;
    void UpdateInfo() override;
    void OnJoined() override { UpdateInfo(); }

  private:
    void ShowChange() override;
    void OnGiftPoints();
    Task<> ShowProgress();
    void ShowWaypoint(int index);
    GameEventMergeTournamentInfo& Show() const;

    Ref<Object> lbIcon_, wpPanel_;
    Ref<Object> news_;  // holds the badge; may be null
    Ref<Text> wpText_;
    int shownWaypoint_ = 0;
};

}  // namespace Game::GameEvents
