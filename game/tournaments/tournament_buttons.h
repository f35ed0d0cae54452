// The ways into the tournaments, and the cards on the ribbon that tell how far the player is.
#pragma once
#include "game/events/game_event_card.h"
#include "game/tournaments/tournament_kinds.h"

namespace Game::GameEvents {

// Both endgame tournaments, whatever name the template gives.
class EndgameTournamentButton : public GameEventButton {
  public:
    static void Describe();

  protected:
    bool IsEventProper(const IGameEventInfo& event) const override {
        return event.Type() == GameEventType::EndgameTournament;
    }
};
// Only for those who have come in.
class EndgameTournamentSceneButton final : public EndgameTournamentButton {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    bool IsEventProper(const IGameEventInfo& event) const override;
};

// A card: how much it still takes to come in.
class TournamentPanel : public GameEventCard {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEventChanged() override;
    void UpdateInfo() override;
    virtual void OnJoined() { UpdateEvent(); }
    virtual void ShowNews();  // what has come since

    std::shared_ptr<TournamentEvent> tournament_;
    Task<> filling_;

  private:
    void OnJoinProgress(int64_t) { ShowNews(); }
    void OnPointsThrown(Vector2 from);

    Ref<Object> pointsIcon_;
};
class EndgameTournamentPanel final : public TournamentPanel {
  public:
    static void Describe();

  protected:
    bool IsEventProper(const IGameEventInfo& event) const override;
};
// Afterwards, how far the next gift is.
class MergeTournamentPanel final : public TournamentPanel {
  public:
    static void Describe();

  protected:
    void OnEventChanged() override;
    void UpdateInfo() override;
    void OnJoined() override { UpdateInfo(); }

  private:
    void ShowNews() override;
    Task<> ShowProgress();
    void ShowWaypoint(int index);
    GameEventMergeTournamentInfo& Show() const;

    Ref<Object> lbIcon_, wpPanel_;
    Ref<Text> wpText_;
    int shownWaypoint_ = 0;
};

}  // namespace Game::GameEvents
