// Shows a player who rests what could be merged: the icons of a pair pulse, then those of the next one.
#pragma once
#include "platform/base/action.h"
#include "platform/objects/object.h"

namespace Game::MergeGames {

class PairHintController final : public Component, public UpdateHandler {
  public:
    using Pairs = std::vector<std::pair<int, int>>;  // of cells
    template <class HintPair>
    static Pairs CellsOf(const std::vector<HintPair>& found) {
        Pairs pairs;
        for (const HintPair& pair : found) pairs.emplace_back(pair.Cell1, pair.Cell2);
        return pairs;
    }
    // Both are asked as long as it lives: for what could be merged now, and for what shall pulse in a cell.
    void Setup(Func<Pairs> find, Func<Ref<Object>, int> icon);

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

    Func<Pairs> find_;
    Func<Ref<Object>, int> icon_;
    Pairs pairs_;
    size_t current_ = 0;
    State state_ = State::Off;
    float time_ = 0;  // in this state
    float scale_ = 1;
    float stopTime_ = 0, scaleBefore_ = 1;
};

}  // namespace Game::MergeGames
