// Shows a player who rests what could be merged: the icons of a pair pulse, then those of the next one.
#pragma once
#include "game/merge_board/rules/hint_pairs.h"
#include "game/merge_board/view/cell.h"

namespace Game::MergeGames {

class PairHintController final : public Component, public UpdateHandler {
  public:
    // Both outlive it.
    void Setup(const Board& board, const std::vector<Cell*>& cells);

    // The board has changed, or the player has let go of an item: the idle time begins anew.
    void Refresh();
    void TryStart() {
        if (state_ == State::Off) Refresh();
    }
    // The player does something: a pulse shrinks away, and no other comes until Refresh().
    void Stop();
    static void Describe();

  protected:
    void OnUpdate() override;

  private:
    enum class State { Off, Waiting, Pulsing, Stopping };
    void Go(State state) { state_ = state, time_ = 0; }
    void SetScale(float scale);

    const Board* board_ = nullptr;
    std::vector<Cell*> cells_;
    std::vector<HintPair> pairs_;
    size_t current_ = 0;
    State state_ = State::Off;
    float time_ = 0;  // in this state
    float scale_ = 1;
    float stopTime_ = 0, scaleBefore_ = 1;
};

}  // namespace Game::MergeGames
