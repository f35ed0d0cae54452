// Suggests merges to an idle player: the icons of one pair pulse, then those of the next.
#pragma once
#include <cstddef>
#include <memory>
#include <utility>
#include <vector>

#include "platform/base/action.h"
#include "platform/objects/object.h"

namespace Game::MergeGames {

class ScriptBoard;
class BoardItemState;

class PairHintController final : public Component, public UpdateHandler {
  public:
    using Pairs = std::vector<std::pair<int, int>>;  // of cell indexes
    template <class HintPair>
    static Pairs CellsOf(const std::vector<HintPair>& found) {
        Pairs pairs;
        for (const HintPair& pair : found) pairs.emplace_back(pair.Cell1, pair.Cell2);
        return pairs;
    }
    // `find` returns the pairs that could be merged now, `icon` the object that pulses for the item of a cell. Both are
    // called throughout the lifetime of this component. The times are seconds without a move, and those of a pulse.
    void Setup(Func<Pairs> find, Func<Ref<Object>, int> icon, float idleTime = 1, float pulseTime = 2);

    // Restarts the idle time. To be called when the board has changed or the player has dropped an item.
    void Refresh();
    // Does nothing if a hint is already running.
    void TryStart() {
        if (state_ == State::Off) Refresh();
    }
    // To be called when the player lifts an item: the current pulse fades out, and no other starts until Refresh().
    // Without one, the idle time goes on, since a player who holds an item may not know where to put it.
    void Stop();
    // Like Stop(), but also ends the idle time.
    void Disable();
    // Lets scripts ask for the suggested items.
    void SetScriptBoard(std::shared_ptr<const ScriptBoard> board) { scriptBoard_ = std::move(board); }
    static void Describe();

  protected:
    void OnUpdate() override;

  private:
    enum class State { Off, Waiting, Pulsing, Stopping };
    void SetState(State state) {
        state_ = state;
        time_ = 0;
    }
    void SetScale(float scale);
    void Reset();
    bool NeedsRefresh() const { return mustRefresh_ || pairs_.empty(); }
    bool RefreshIfNeeded();
    bool TryGetHintPair(Value& pair) const;
    void StopIfSuggested(const BoardItemState* item);

    Func<Pairs> find_;
    Func<Ref<Object>, int> icon_;
    Pairs pairs_;
    size_t current_ = 0;
    float idleTime_ = 0, pulseTime_ = 0;
    State state_ = State::Off;
    float time_ = 0;  // since the state began
    float scale_ = 1;
    float stopTime_ = 0, scaleBefore_ = 1;
    std::shared_ptr<const ScriptBoard> scriptBoard_;  // null for boards that scripts can't reach
    bool mustRefresh_ = false;                        // requested by a script
};

}  // namespace Game::MergeGames
