/*
 * Runs a state machine that lets the icons of a suggested pair pulse after a pause, then goes on
 * to the next pair in a loop. Refresh() fetches the pairs and starts Waiting; OnUpdate() leads
 * from there to Pulsing and back. Stop() diverts a pulse through Stopping, which eases the icons
 * back to normal size and ends in Off. SetState() resets time_, so each state measures its own
 * time. Setup() must come first, as it provides both callbacks.
 */
#include "game/merge_board/view/pair_hint.h"

#include "game/merge_board/view/script_board.h"
#include "platform/base/frame.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {
namespace {

// Scale during three pulses, the first ones faster.
float PulseAt(float part) { return 1 + 0.1f * (0.5f + 0.5f * std::sin(6 * Pi * std::pow(part, 0.7f) - Pi / 2)); }

}  // namespace

void PairHintController::Setup(Func<Pairs> find, Func<Ref<Object>, int> icon, float idleTime, float pulseTime) {
    find_ = std::move(find);
    icon_ = std::move(icon);
    idleTime_ = idleTime;
    pulseTime_ = pulseTime;
    Refresh();
}

// Keeps the current pair if it still exists.
void PairHintController::Refresh() {
    // Has to precede the new list, since SetScale() finds the enlarged icons through the old one.
    SetScale(1);
    mustRefresh_ = false;
    // The pair (-1, -1) matches no real cells, so without a current pair the search below starts
    // over at index 0.
    const auto before = current_ < pairs_.size() ? pairs_[current_] : std::pair(-1, -1);
    pairs_ = find_();
    const auto same = std::ranges::find_if(
        pairs_, [&](const auto& pair) { return pair == before || pair == std::pair(before.second, before.first); });
    // The pair may have moved in the list or have its cells swapped: if (4, 9) was current and (9,
    // 4) is now at index 2, this becomes 2.
    current_ = same == pairs_.end() ? 0 : static_cast<size_t>(same - pairs_.begin());
    SetState(pairs_.empty() ? State::Off : State::Waiting);
}

void PairHintController::Stop() {
    if (state_ != State::Pulsing) return;
    // The fade-out takes half as long as the pulse has run: after 1.2 seconds it takes 0.6. It
    // must be computed before SetState() clears time_.
    stopTime_ = time_ / 2;
    scaleBefore_ = scale_;
    SetState(State::Stopping);
}

void PairHintController::Disable() {
    Stop();
    // A running pulse is in Stopping by now and reaches Off by itself, so only the idle time is
    // left to end.
    if (state_ == State::Waiting) SetState(State::Off);
}

void PairHintController::SetScale(float scale) {
    scale_ = scale;
    if (current_ >= pairs_.size()) return;
    for (const int cell : {pairs_[current_].first, pairs_[current_].second}) icon_(cell)->SetScale(scale);
}

void PairHintController::OnUpdate() {
    if (state_ == State::Off) return;
    time_ += ThisFrame().gameStep;
    switch (state_) {
        case State::Waiting:
            if (time_ > idleTime_) SetState(State::Pulsing);
            break;
        case State::Pulsing:
            // The cap at 1 makes the last step land where the curve is back at scale 1, even if a
            // long frame overshoots the pulse time.
            SetScale(PulseAt(std::min(time_ / pulseTime_, 1.0f)));
            if (time_ < pulseTime_) break;
            // The list can't be empty here: Refresh() starts Waiting only if there are pairs, and
            // nothing else replaces the list.
            current_ = (current_ + 1) % pairs_.size();
            SetState(State::Waiting);
            break;
        case State::Stopping:
            // A pulse stopped at its very start has a stopTime_ of 0; the comparison then picks 1,
            // and the division isn't reached.
            SetScale(time_ < stopTime_ ? Lerp(scaleBefore_, 1, time_ / stopTime_) : 1);
            if (time_ < stopTime_) break;
            // Moving on here means that the next Refresh() continues with the following pair, if
            // that still exists, rather than repeating the interrupted one.
            current_ = (current_ + 1) % pairs_.size();
            SetState(State::Off);
            break;
        case State::Off: break;
    }
}

// --- For scripts

void PairHintController::Reset() {
    // Unlike Stop(), this returns the icons to normal size at once, without a fade-out.
    SetScale(1);
    SetState(State::Off);
}

bool PairHintController::RefreshIfNeeded() {
    // An empty list counts as outdated too, so this searches again on each call until there is a
    // pair.
    const bool isNeeded = NeedsRefresh();
    if (isNeeded) Refresh();
    return isNeeded;
}

bool PairHintController::TryGetHintPair(Value& pair) const {
    if (!scriptBoard_ || current_ >= pairs_.size()) return false;
    return scriptBoard_->TryGetHintPair(pairs_[current_].first, pairs_[current_].second, pair);
}

void PairHintController::StopIfSuggested(const BoardItemState* item) {
    if (!scriptBoard_ || current_ >= pairs_.size()) return;
    const auto [first, second] = pairs_[current_];
    if (scriptBoard_->IsItemAt(first, item) || scriptBoard_->IsItemAt(second, item)) Reset();
}

void PairHintController::Describe() {
    Class<PairHintController> c("Game.MergeGames.PairHintController");
    c.bases<Component>();
    // Scripts know this name, although it is true while there is nothing to suggest.
    c.property("Active", +[](const PairHintController& hints) {
        return hints.pairs_.empty() && hints.state_ != State::Stopping;
    });
    c.method("StopAnimation", &PairHintController::Stop);
    c.method("StopAnimationIfItemExist", &PairHintController::StopIfSuggested).optional();
    c.method("StopAnimationIfItemExist",
             +[](PairHintController& hints, const std::vector<std::shared_ptr<BoardItemState>>& items) {
        for (const auto& item : items) hints.StopIfSuggested(item.get());
    });
    c.method("Reset", &PairHintController::Reset);
    c.method("TryGetHintPair", &PairHintController::TryGetHintPair);
    c.method("RefreshHintItems", &PairHintController::Refresh);
    c.method("RefreshHintItemsIfNeeded", &PairHintController::RefreshIfNeeded);
    c.method("IsNeedRefreshHintPairs", &PairHintController::NeedsRefresh);
    // The list is also refreshed after each change of the board.
    c.method("ForceRefreshHintList", +[](PairHintController& hints) { hints.mustRefresh_ = true; });
    // After a script has disabled hints, the next change of the board enables them again.
    c.property("Enabled", +[](PairHintController& hints) { return hints.state_ == State::Waiting; },
               +[](PairHintController& hints, bool isEnabled) {
        if (isEnabled)
            hints.TryStart();
        else
            hints.Disable();
    });
}

}  // namespace Game::MergeGames
