// Tweens and other animations. They run on the game clock and belong to an owner.
//
//   Animations animations{*this};                       // one per window, scene and popup layer
//   bool forced = co_await animations.Play({.seconds = 0.3, .target = item, .step = [item](float t) { ... }});
//   int id = animations.Register(tween, [this](bool forced) { ... }, "flight");
//
// Change the state first, then animate: an animation only shows the change. `step` is called each frame with the eased
// progress and finally with exactly the end value; the completion follows in the same frame. Cancelling stops a tween
// where it is, or first applies its end value if `settles` is set, and calls the completion with `forced` = true before
// it returns. Animations begun by such a completion end immediately, so that a whole sequence is cancelled at once; an
// endless one must check `forced`. Destroying the owner begins with cancelling all its animations.
//
// Skeletons, videos and everything else with a playback of its own register a tween of `Animations::UntilFinished`
// seconds. Its `hold` pauses and resumes the playback, and the code that advances it calls Finish() at its end. Since
// such a playback can't jump to its end, it does run if it is begun by a completion.
#pragma once
#include <cstddef>
#include <limits>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/base/action.h"
#include "platform/base/easing.h"
#include "platform/base/task.h"

namespace pond {

struct Tween {
    float seconds = 0;
    float delay = 0;  // seconds before the first step
    Ease ease = Ease::Linear;
    Ref<Owner> target = {};  // destroying it cancels the tween
    Action<float> step = {};
    Action<> begin = {};     // called when the delay is over
    int times = 1;           // 0 repeats forever
    bool back = false;       // plays each repetition forwards, then backwards
    bool settles = false;    // cancelling calls `step` with the end value, so that only `step` sets the end state
    Action<bool> hold = {};  // called with true when paused, false when resumed
};

// Identifies a group of animations. The group has one completion, called when all its members have ended.
class AnimationGroup {
  public:
    AnimationGroup() = default;
    AnimationGroup(const Owner& object) : object_(object.GetLife()) {}
    AnimationGroup(std::string name) : name_(std::move(name)) {}
    AnimationGroup(const char* name) : name_(name) {}
    bool IsNone() const { return *this == AnimationGroup(); }
    friend bool operator==(const AnimationGroup&, const AnimationGroup&) = default;

  private:
    Life object_;
    std::string name_;
};

class Animations {
  public:
    using Completion = Action<bool>;  // the argument `forced` is true if the animation was cancelled
    static constexpr float UntilFinished = std::numeric_limits<float>::infinity();

    explicit Animations(Owner& owner);
    Animations(const Animations&) = delete;
    ~Animations();  // calls no completions: Destroy() has cancelled everything before

    // Returns an id that is valid until the animation ends. A group uses the completion of its first member only.
    int Register(Tween tween, Completion done = {}, const AnimationGroup& group = {});
    Task<bool> Play(Tween tween);  // the result is true if it was cancelled

    // Ids of ended animations are ignored.
    void Cancel(int id);
    void CancelGroup(const AnimationGroup& group);
    void CancelAll();     // newest first. Afterwards, ids begin at 0 again, so forget the old ones
    void Finish(int id);  // ends it as complete, not as cancelled
    // Calls the completion of an animation that plays repeatedly, which stays registered. A group's completion is called
    // once all members have reported.
    void Report(int id);

    // Paused animations keep their state and the rest of their delay until they are resumed or cancelled. Animations
    // begun later aren't affected.
    void Pause(int id) { Hold(id, true); }
    void PauseGroup(const AnimationGroup& group) { Hold(group, true); }
    void PauseAll() { HoldAll(true); }
    void Resume(int id) { Hold(id, false); }
    void ResumeGroup(const AnimationGroup& group) { Hold(group, false); }
    void ResumeAll() { HoldAll(false); }

    bool IsAny() const;
    bool IsCancellingAll() const { return isCancellingAll_; }
    bool Exists(int id) const;
    bool Exists(const AnimationGroup& group) const;

  private:
    friend class Owner;
    friend void MoveTweens(double seconds);
    friend void ShowNewTweens();
    struct Group;
    struct Running;

    static void CancelAllOf(Owner& owner);
    static std::vector<Animations*>& WithTweens();
    void Advance(float seconds);
    void ShowNewOnes();
    void Step(size_t index, float seconds);
    void Hold(int id, bool held);
    void Hold(const AnimationGroup& group, bool held);
    void HoldAll(bool held);
    template <class F>
    void HoldMatching(bool held, F&& matches);
    void Settle(const Running& running);
    void TakeLastStep(const Tween& tween);
    enum class Outcome { Finished, Cancelled };
    void End(Running& running, Outcome outcome);
    void Complete(const Completion& done, Outcome outcome);
    bool MustEndImmediately(const Tween& tween);

    Owner& owner_;
    Animations* nextOfOwner_;
    std::vector<std::shared_ptr<Running>> running_;  // in the order in which they were registered
    int nextId_ = 0;
    int forcedCompletions_ = 0;  // how many completions of cancelled animations are running
    int begunByForced_ = 0;      // how many animations those completions have begun
    bool isListed_ = false;      // in WithTweens()
    bool isCancellingAll_ = false;
};

// Called by Frame. ShowNewTweens() runs after the frame's tasks: it applies the first step of tweens that they began,
// so that no frame shows these before their initial state.
void MoveTweens(double seconds);
void ShowNewTweens();

}  // namespace pond
