// The tournaments of the game, each played on the merge board.
#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "game/tournaments/gift_track.h"
#include "game/tournaments/tournament_event.h"

namespace Game::GameEvents {

// The Flower Show: merges put points on items, which count when the items are used up. It also has gifts on the way.
class GameEventMergeTournamentInfo final : public TournamentEvent {
  public:
    GameEventMergeTournamentInfo()
        : TournamentEvent("event_merge_tournament", "WinMergeTournament", "event_merge_tournament",
                          "merge_tournament_icon") {}
    GameEventType Type() const override;
    bool MarksBoardItems() const override { return true; }
    void OnOrderFilled(const MergeGames::BaseTask& order, const std::vector<MergeGames::BoardEvent>& taken) override;
    bool OnBoardEvent(const MergeGames::BoardEvent& event) override;

    // --- Gifts
    const GiftTrack& Gifts();
    std::shared_ptr<Reward> HandleWaypointReward(int index);  // gives it to the player; null if they have it already
    void ResetHandledActivities();
    Event<> OnActivityValueChanged;
    static void Describe();

  protected:
    bool AvailableInEndlessMode() const override { return false; }
    void ReadSettings() override;
    void OnActivate() override;
    void OnPoints(int64_t points) override;
    void OnEntered() override;
    std::shared_ptr<Reward> UntakenGifts() override;
    void Finish(EventEnd end) override;
    void OnRunEnded(EventEnd end) override;

  private:
    void Reach();
    void StoreGifts();

    GiftTrack gifts_;
    bool isRead_ = false;  // whether the gifts of the match have been read
};

// The Golden Sheaf, for players who have finished the story and the gardens: orders give points. This variant is played
// against real players, B against bots. They share settings, script and windows.
class GameEventEndgameTournamentInfo : public TournamentEvent {
  public:
    GameEventEndgameTournamentInfo()
        : TournamentEvent("eg_tournament", "WinEndgameTournament", "event_endgame_tournament",
                          "endgame_tournament_icon") {}
    GameEventType Type() const override { return GameEventType::EndgameTournament; }
    void AddCurrency(int value) override { PostScore(value); }
    void OnOrderFilled(const MergeGames::BaseTask& order, const std::vector<MergeGames::BoardEvent>& taken) override;
    static void Describe();
};
class GameEventEndgameTournamentInfoB final : public GameEventEndgameTournamentInfo {};

}  // namespace Game::GameEvents
