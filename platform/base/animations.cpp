/*
 * Each Animations sits in a linked list of its owner and, while it has tweens, in a global list
 * that MoveTweens() and ShowNewTweens() walk. Register() stores a tween, Step() moves it along,
 * and End() or CancelGroup() marks it as over and leads to Complete(). Entries that are over stay
 * in `running_` until Advance() removes them, so searches must skip them. Callbacks may register,
 * cancel or destroy almost anything, which is why loops use indexes or copies and check the owner
 * again after calling out.
 */
#include "platform/base/animations.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "platform/base/frame.h"
#include "platform/base/log.h"

namespace pond {

namespace {
bool hasNewTweens = false;  // since the last ShowNewTweens()
}

struct Animations::Group {
    AnimationGroup key;
    Completion done;
    // How many haven't ended yet; End() counts down and calls `done` at 0.
    int members = 0;
};

struct Animations::Running {
    int id;
    Tween tween;
    // Empty for a member of a group, whose completion is in Group.
    Completion done;
    std::shared_ptr<Group> group;
    int64_t firstFrame;  // in which the tween was registered
    float time = 0;      // seconds since then, including the delay
    // Whether a target was given at all. Without this, a tween that never had one would look like
    // one whose target was destroyed.
    bool hasTarget;
    bool hasBegun = false;
    bool isOver = false;
    bool isHeld = false;
    bool hasReported = false;  // since the last completion of its group
    bool HasLostTarget() const { return hasTarget && !tween.target; }
};

std::vector<Animations*>& Animations::WithTweens() {
    // Never freed, so that an Animations destroyed while the program exits can still reach it.
    static auto& all = *new std::vector<Animations*>;
    return all;
}

Animations::Animations(Owner& owner) : owner_(owner), nextOfOwner_(std::exchange(owner.animations_, this)) {}

Animations::~Animations() {
    // Walks the links themselves rather than the objects, so that removing the first one needs no
    // special case.
    Animations** link = &owner_.animations_;
    while (*link != this) link = &(*link)->nextOfOwner_;
    *link = nextOfOwner_;
    // Leaves a gap instead of erasing, since MoveTweens() or ShowNewTweens() may be in the middle
    // of the list and would skip an entry. MoveTweens() removes the gaps.
    if (isListed_) std::ranges::replace(WithTweens(), this, nullptr);
}

int Animations::Register(Tween tween, Completion done, const AnimationGroup& group) {
    const int id = nextId_++;
    if (!owner_.StillExists()) return id;  // a destroyed owner gets no completions
    if (MustEndImmediately(tween)) {
        TakeLastStep(tween);
        // The last step may have destroyed the owner. If the group still has running members, its
        // completion stays theirs and isn't called here.
        if (owner_.StillExists() && !Exists(group)) Complete(done, Outcome::Cancelled);
        return id;
    }
    auto running = std::make_shared<Running>();
    running->id = id;
    // Must be read before the tween is moved away in the next line.
    running->hasTarget = static_cast<bool>(tween.target);
    running->tween = std::move(tween);
    running->firstFrame = ThisFrame().number;
    if (group.IsNone()) {
        running->done = std::move(done);
    } else {
        // Members that are over don't count: once all have ended, the same key starts a new group
        // with a new completion.
        auto member = std::ranges::find_if(
            running_, [&](auto& other) { return !other->isOver && other->group && other->group->key == group; });
        running->group = member != running_.end() ? (*member)->group : std::make_shared<Group>(group, std::move(done));
        ++running->group->members;
    }
    running_.push_back(std::move(running));
    hasNewTweens = true;
    // If this happens during MoveTweens(), its loop still reaches the new entry in the same pass.
    if (!std::exchange(isListed_, true)) WithTweens().push_back(this);
    return id;
}

Task<bool> Animations::Play(Tween tween) {
    auto answer = std::make_shared<Promise<bool>>();
    // Must come before the lambda, which takes `answer` away.
    Task<bool> task = answer->Wait();
    Register(std::move(tween), [answer = std::move(answer)](bool forced) { answer->Resolve(forced); });
    return task;
}

// --- Advancing

void MoveTweens(double seconds) {
    auto& all = Animations::WithTweens();
    // By index, because a callback may append to the list and thereby invalidate iterators.
    for (size_t i = 0; i < all.size(); ++i) {
        if (all[i]) all[i]->Advance(static_cast<float>(seconds));
    }
    std::erase_if(all, [](Animations* animations) {
        const bool isIdle = !animations || animations->running_.empty();
        // Lets the next Register() list it again.
        if (animations && isIdle) animations->isListed_ = false;
        return isIdle;
    });
}

void ShowNewTweens() {
    // Cleared before the loop, so that a tween registered by one of these steps asks for another
    // pass.
    if (!std::exchange(hasNewTweens, false)) return;
    auto& all = Animations::WithTweens();
    for (size_t i = 0; i < all.size(); ++i) {
        if (all[i]) all[i]->ShowNewOnes();
    }
}

void Animations::ShowNewOnes() {
    const Life owner = owner_.GetLife();
    DeferredFrees untilDone;
    for (size_t index = 0; index < running_.size() && owner.StillExists(); ++index) {
        // Zero seconds show the initial state without advancing the clock. A tween still in its
        // delay remains unbegun.
        if (!running_[index]->hasBegun) Step(index, 0);
    }
}

void Animations::Advance(float seconds) {
    const Life owner = owner_.GetLife();
    if (!owner.StillExists()) return;
    DeferredFrees untilDone;
    for (size_t index = 0; index < running_.size(); ++index) {  // includes tweens that are added during the loop
        Step(index, seconds);
        if (!owner.StillExists()) return;
    }
    // Released only once the list is consistent again: a completion may hold the last pointer to this owner.
    std::vector<std::shared_ptr<Running>> over;
    // Moving a pointer out leaves null behind, and that null is what marks the entry for removal.
    std::erase_if(running_, [&](auto& running) {
        if (running->isOver) over.push_back(std::move(running));
        return !running;
    });
}

namespace {

struct Position {
    float progress;  // from 0 to 1, without easing
    bool isEnd = false;
};

// Returns the position of a tween some time after its delay.
Position PositionAt(const Tween& tween, float time) {
    const bool isInstant = tween.seconds <= 0;
    // Repetitions played so far, where forwards and backwards count separately. For
    // `UntilFinished` this stays 0, so such a tween never reaches its end here.
    const float rounds = isInstant ? 0 : time / tween.seconds;
    const int all = tween.back ? 2 * tween.times : tween.times;
    // Gives the exact end value even if the last frame overshoots it.
    if (tween.times > 0 && (isInstant || rounds >= static_cast<float>(all))) return {tween.back ? 0.0f : 1.0f, true};
    const float progress = rounds - std::floor(rounds);
    // With 0.5 seconds, `back` and 2 times, a time of 0.7 gives 1.4 rounds of 4. The second round
    // runs backwards, so 0.4 becomes 0.6.
    const bool isBack = tween.back && std::fmod(rounds, 2.0f) >= 1;
    return {isBack ? 1 - progress : progress};
}

}  // namespace

void Animations::Step(size_t index, float seconds) {
    // Keeps the tween alive and in place while its callbacks run, even if they make `running_`
    // reallocate.
    const std::shared_ptr<Running> held = running_[index];
    Running& running = *held;
    if (running.isOver) return;
    // Comes before the check for a pause, so that a paused tween also ends when its target is
    // destroyed.
    if (running.HasLostTarget()) return End(running, Outcome::Cancelled);
    if (running.isHeld) return;
    const Tween& tween = running.tween;
    const bool isNew = running.firstFrame == ThisFrame().number;
    // A tween without a duration ends in the next frame at the earliest, so that a chain of them can't loop forever.
    if (isNew && tween.seconds <= 0) return;
    // The frame's duration mostly passed before a new tween existed, so it counts from the next
    // frame on.
    if (!isNew) running.time += seconds;
    // Time beyond the delay isn't lost: with a delay of 0.2, a clock at 0.25 starts the tween at
    // 0.05.
    const float time = running.time - tween.delay;
    if (time < 0) return;
    try {
        if (!std::exchange(running.hasBegun, true) && tween.begin) tween.begin();
        // `begin` may have ended this very tween.
        if (running.isOver) return;

        const auto [progress, isEnd] = PositionAt(tween, time);
        if (tween.step) tween.step(progress <= 0 ? 0 : progress >= 1 ? 1 : Eased(tween.ease, progress));
        // The step may have ended it too; a second End() would call the completion twice.
        if (isEnd && !running.isOver) End(running, Outcome::Finished);
    } catch (...) {
        LogCurrentException(owner_.ToString() + ", in an animation", &owner_);
        // Keeps End() from calling a step again after a callback has thrown.
        running.tween.settles = false;
        if (!running.isOver) End(running, Outcome::Cancelled);
    }
}

// Pauses or resumes the matching animations. `hold` is called only on a change, so pausing twice
// reports it once.
template <class F>
void Animations::HoldMatching(bool held, F&& matches) {
    const Life owner = owner_.GetLife();
    // A copy, since `hold` may change the list.
    const std::vector<std::shared_ptr<Running>> all = running_;
    for (const auto& running : all) {
        if (running->isOver || !matches(*running) || std::exchange(running->isHeld, held) == held) continue;
        if (running->tween.hold && !running->HasLostTarget()) running->tween.hold(held);
        if (!owner.StillExists()) return;
    }
}
void Animations::Hold(int id, bool held) {
    HoldMatching(held, [id](const Running& running) { return running.id == id; });
}
void Animations::Hold(const AnimationGroup& group, bool held) {
    HoldMatching(held, [&](const Running& running) { return running.group && running.group->key == group; });
}
void Animations::HoldAll(bool held) {
    HoldMatching(held, [](const Running&) { return true; });
}

// --- Ending

void Animations::Settle(const Running& running) {
    // Without its target the step is skipped, as it may work on the destroyed object.
    if (running.tween.settles && !running.HasLostTarget()) TakeLastStep(running.tween);
}

void Animations::TakeLastStep(const Tween& tween) {
    try {
        // A tween that plays back ends where it began, at 0.
        if (tween.step) tween.step(tween.back ? 0.0f : 1.0f);
    } catch (...) {
        LogCurrentException(owner_.ToString() + ", in an animation", &owner_);
    }
}

void Animations::End(Running& running, Outcome outcome) {
    // Set before any callback, so that a step or completion that cancels the same id finds nothing
    // to end.
    running.isOver = true;
    // A finished tween gets no further step: Step() has just applied the end value, and Finish()
    // leaves the state as it is.
    if (outcome == Outcome::Cancelled) Settle(running);
    if (!running.group) return Complete(running.done, outcome);
    const std::shared_ptr<Group> group = running.group;
    // The last member to end decides the outcome: if one is cancelled and the other finishes
    // later, `forced` is false.
    if (--group->members == 0) Complete(group->done, outcome);
}

void Animations::Complete(const Completion& done, Outcome outcome) {
    if (!done) return;
    const bool forced = outcome == Outcome::Cancelled;
    DeferredFrees untilDone;
    // While this is above 0, Register() knows that it is called from a forced completion. It is a
    // count because such completions nest.
    forcedCompletions_ += forced;
    try {
        done(forced);
    } catch (...) {
        LogCurrentException(owner_.ToString() + ", after an animation", &owner_);
    }
    forcedCompletions_ -= forced;
    // Only the outermost completion resets the count; otherwise a chain of nested restarts would
    // never reach the limit.
    if (forcedCompletions_ == 0) begunByForced_ = 0;
}

// Returns true if a new tween must end immediately: one begun by the completion of a cancelled tween, or while the
// owner is being destroyed. After 100 of them in a row new tweens run normally, which breaks an endless loop.
bool Animations::MustEndImmediately(const Tween& tween) {
    constexpr int limit = 100;
    // An `UntilFinished` tween is exempt here, but not while the owner is being destroyed.
    const bool isCancelled = forcedCompletions_ > 0 && tween.seconds != UntilFinished;
    if ((!isCancelled && !owner_.IsEnding()) || begunByForced_ > limit) return false;
    // Calls 1 to 100 return true. The 101st logs the error, and later ones already return false
    // above, without logging again.
    if (++begunByForced_ <= limit) return true;
    LogError(&owner_, "{}: an animation restarts whenever it is cancelled", owner_.ToString());
    return false;
}

void Animations::Cancel(int id) {
    // Checking `isOver` matters for more than speed: after CancelAll() ids repeat, so an ended
    // entry may have the id of a new one.
    auto found = std::ranges::find_if(running_, [&](auto& running) { return running->id == id && !running->isOver; });
    // The copied pointer keeps the entry alive if a callback changes `running_`.
    if (found != running_.end()) End(*std::shared_ptr(*found), Outcome::Cancelled);
}

void Animations::Finish(int id) {
    auto found = std::ranges::find_if(running_, [&](auto& running) { return running->id == id && !running->isOver; });
    if (found != running_.end()) End(*std::shared_ptr(*found), Outcome::Finished);
}

void Animations::Report(int id) {
    auto found = std::ranges::find_if(running_, [&](auto& running) { return running->id == id && !running->isOver; });
    if (found == running_.end()) return;
    const std::shared_ptr<Running> held = *found;
    if (!held->group) return Complete(held->done, Outcome::Finished);
    held->hasReported = true;
    const auto isMember = [&](auto& running) { return !running->isOver && running->group == held->group; };
    auto members = running_ | std::views::filter(isMember);
    // If one of two members reports twice and the other once, the completion is called once, after
    // the other's report.
    if (!std::ranges::all_of(members, [](auto& running) { return running->hasReported; })) return;
    // Reset before the completion, so that reports made within it count towards the next round.
    for (auto& member : members) member->hasReported = false;
    Complete(held->group->done, Outcome::Finished);
}

void Animations::CancelGroup(const AnimationGroup& key) {
    std::vector<std::shared_ptr<Running>> members;
    for (auto& running : running_) {
        if (running->isOver || !running->group || running->group->key != key) continue;
        // All members are marked before any callback runs, so none of them can be ended a second
        // time. The group's count is left as it is, because a new member with this key gets a new
        // group.
        running->isOver = true;
        members.push_back(running);
    }
    // All end values are applied before the completion, which therefore sees the final state.
    for (const auto& member : members) Settle(*member);
    if (!members.empty()) Complete(members.front()->group->done, Outcome::Cancelled);
}

void Animations::CancelAll() {
    const Life owner = owner_.GetLife();
    // Animations begun by the completions aren't in this copy and keep running if they were
    // registered.
    const std::vector<std::shared_ptr<Running>> all = running_;
    // Restored afterwards rather than cleared, since a completion may call CancelAll() again.
    const bool wasCancellingAll = std::exchange(isCancellingAll_, true);
    for (const auto& running : std::views::reverse(all)) {
        // Cancelling a group has already ended its other members.
        if (running->isOver) continue;
        if (running->group)
            CancelGroup(AnimationGroup(running->group->key));
        else
            End(*running, Outcome::Cancelled);
        if (!owner.StillExists()) return;
    }
    isCancellingAll_ = wasCancellingAll;
    // If a completion began something that still runs, ids continue, so that none is given out
    // twice.
    if (!IsAny()) nextId_ = 0;
}

void Animations::CancelAllOf(Owner& owner) {
    for (Animations* animations = owner.animations_; animations; animations = animations->nextOfOwner_)
        animations->CancelAll();
}

// An entry that has ended but wasn't removed yet doesn't count, so this is already false within
// the last completion.
bool Animations::IsAny() const {
    return std::ranges::any_of(running_, [](auto& running) { return !running->isOver; });
}
bool Animations::Exists(int id) const {
    return std::ranges::any_of(running_, [&](auto& running) { return !running->isOver && running->id == id; });
}
bool Animations::Exists(const AnimationGroup& group) const {
    return std::ranges::any_of(
        running_, [&](auto& running) { return !running->isOver && running->group && running->group->key == group; });
}

}  // namespace pond
