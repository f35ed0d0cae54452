// Movements that last: tweens on the game's clock, kept by whoever they belong to.
//
//   Animations animations{*this};                       // one in each window, scene and popup layer
//   bool forced = co_await animations.Play({.seconds = 0.3, .target = item, .step = [item](float t) { ... }});
//   int id = animations.Register(tween, [this](bool forced) { ... }, "flight");
//
// State changes first; an animation only shows it. `step` is called each frame with the eased progress, last of all
// with exactly the end's, and then the completion in the same frame. Cancelling stops a tween in place, or lets it take
// its last step if it `settles`, and runs its completion with `forced` before it returns. What starts in there is over at
// once, so a sequence comes to its end in one go; an endless one must look at `forced`. When the owner goes, everything
// is cancelled first.
//
// Skeletons, films and others that move by themselves join as a tween of `Animations::UntilFinished` seconds: `hold`
// tells it of pauses, and whoever moves it calls Finish() at its end.
#pragma once
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "platform/base/action.h"
#include "platform/base/easing.h"
#include "platform/base/task.h"

struct Tween {
    float seconds = 0;
    float delay = 0;  // no steps before it is over
    Ease ease = Ease::Linear;
    Ref<Owner> target = {};  // when it is destroyed, the tween is over, as if cancelled
    Action<float> step = {};
    Action<> begin = {};     // when the delay is over
    int times = 1;           // 0: again and again
    bool back = false;       // each time there and back
    bool settles = false;    // cut short, it takes its last step first, so the end state is written in one place
    Action<bool> hold = {};  // paused, or going on
};

// A group of animations reports once, when all have ended.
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
    using Completion = Action<bool>;  // forced: it was cancelled
    static constexpr float UntilFinished = std::numeric_limits<float>::infinity();

    explicit Animations(Owner& owner);
    Animations(const Animations&) = delete;
    ~Animations();  // without a word: whoever is destroyed has cancelled before

    // The id finds it again until it has ended. Of a group, only the first member's completion is called.
    int Register(Tween tween, Completion done = {}, const AnimationGroup& group = {});
    Task<bool> Play(Tween tween);  // whether it was forced

    // Ids of ended movements are ignored.
    void Cancel(int id);
    void CancelGroup(const AnimationGroup& group);
    void CancelAll();     // the newest first
    void Finish(int id);  // it has come to its end by itself

    // Running movements stand still, with the rest of their delays, until they are resumed or cancelled. What begins
    // meanwhile runs.
    void Pause(int id) { Hold(id, true); }
    void PauseGroup(const AnimationGroup& group) { Hold(group, true); }
    void PauseAll() { HoldAll(true); }
    void Resume(int id) { Hold(id, false); }
    void ResumeGroup(const AnimationGroup& group) { Hold(group, false); }
    void ResumeAll() { HoldAll(false); }

    bool IsAny() const;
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
    void Move(float seconds);
    void ShowNewOnes();
    void Step(size_t place, float seconds);
    void Hold(int id, bool held);
    void Hold(const AnimationGroup& group, bool held);
    void HoldAll(bool held);
    template <class F>
    void HoldThose(bool held, F&& isMeant);
    void Settle(const Running& running);
    void TakeLastStep(const Tween& tween);
    void End(Running& running, bool forced);
    void Complete(const Completion& done, bool forced);
    bool IsOverAtOnce();

    Owner& owner_;
    Animations* nextOfOwner_;
    std::vector<std::shared_ptr<Running>> running_;  // in the order in which they began
    int nextId_ = 0;
    int forcing_ = 0;        // completions of cancelled ones are running
    int begunForced_ = 0;    // so many began in there
    bool isListed_ = false;  // among those that the frame moves
};

// The frame calls these: the second one when tasks have gone on, so that what they began isn't drawn before its
// beginning.
void MoveTweens(double seconds);
void ShowNewTweens();
