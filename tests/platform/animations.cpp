/*
 * Feeds a tween scheduler with frames of chosen length and compares two logs with the expected
 * course. Stage owns the scheduler: Steps makes tweens that log their progress in steps, and
 * Record makes completions that log a name in recorded, with "!" when the tween was cut short. A
 * test registers tweens or starts a task that awaits them, calls RunFrame with a number of
 * seconds, and then reads the logs, so no result depends on real time.
 */
#include "platform/base/animations.h"

#include <doctest/doctest.h>

#include "platform/base/frame.h"
#include "platform/base/spline.h"

using namespace pond;

namespace {

// The functions made by Steps and Record capture this, so a tween that carries them must not run
// after its Stage is gone, even if it was registered elsewhere.
struct Stage : Owner {
    Animations animations{*this};
    std::vector<float> steps;
    std::string recorded;

    Tween Steps(float seconds) {
        return {.seconds = seconds, .step = [this](float t) { steps.push_back(t); }};
    }
    Animations::Completion Record(const std::string& name) {
        return [this, name](bool forced) { recorded += name + (forced ? "! " : " "); };
    }
    Task<> Dance(int rounds) {
        for (int i = 0; i < rounds; ++i) {
            bool forced = co_await animations.Play(Steps(1));
            recorded += forced ? "cut " : "danced ";
        }
    }
    Task<> Pulse() {
        // Play yields true when the tween was cut short, so a natural end starts the next round
        // and a cancellation leaves the loop.
        while (!co_await animations.Play(Steps(1))) {
        }
        recorded += "rests ";
    }
    Task<> Stubborn() {
        while (animations.IsAny() || true) co_await animations.Play(Steps(1));
    }
};

}  // namespace

TEST_CASE("a tween runs from 0 to exactly 1, then reports its end") {
    Stage stage;
    Tween tween = stage.Steps(1);
    tween.delay = 0.5f;
    tween.begin = [&] { stage.recorded += "begins "; };
    stage.animations.Register(tween, stage.Record("done"));
    // The delay takes two frames of 0.25 s, and the second already steps with 0. Four more frames
    // lead to 1, and the last two find nothing to do. These fractions are exact in binary, so the
    // floats can be compared with ==.
    for (int i = 0; i < 8; ++i) RunFrame(0.25);
    CHECK(stage.steps == std::vector<float>{0, 0.25f, 0.5f, 0.75f, 1});
    CHECK(stage.recorded == "begins done ");
    CHECK_FALSE(stage.animations.IsAny());
}

TEST_CASE("a task's tweens are visible from their first frame, and tweens without duration end at once") {
    struct Popup : Stage {
        Task<> Appear() {
            co_await NextFrame();
            co_await animations.Play(Steps(1));
        }
        Task<> Idle() {
            while (true) co_await animations.Play({});
        }
    };
    Popup popup;
    popup.Appear().RunDetached();
    // Idle has no other point at which it suspends. RunDetached can return here only because Play
    // suspends even when the tween has no duration.
    popup.Idle().RunDetached();
    RunFrame(0.5);
    // Appear registers its tween during this frame, so the tween starts at 0 instead of advancing
    // by the 0.5 s that the frame took.
    CHECK(popup.steps == std::vector<float>{0});
    RunFrame(0.5);
    CHECK(popup.steps == std::vector<float>{0, 0.5f});
}

TEST_CASE("a tween can run back and forth, repeat, and be finished at once") {
    Stage stage;
    Tween tween = stage.Steps(1);
    tween.back = true;
    stage.animations.Register(tween);
    // One second forth and one back take four frames. The other three show that no step follows
    // the end.
    for (int i = 0; i < 7; ++i) RunFrame(0.5);
    CHECK(stage.steps == std::vector<float>{0.5f, 1, 0.5f, 0});

    stage.steps.clear();
    tween = stage.Steps(1);
    tween.times = 0;
    int id = stage.animations.Register(tween);
    // With times at 0 the tween repeats until it is cancelled. The total times 0.75, 1.5, 2.25 and
    // 3 leave the fractions 0.75, 0.5, 0.25 and 0; a full round wraps to 0 rather than showing 1.
    for (int i = 0; i < 4; ++i) RunFrame(0.75);
    CHECK(stage.steps == std::vector<float>{0.75f, 0.5f, 0.25f, 0});
    stage.animations.Cancel(id);

    stage.steps.clear();
    stage.animations.Register(stage.Steps(0), stage.Record("done"));
    RunFrame();
    CHECK(stage.steps == std::vector<float>{1});
    CHECK(stage.recorded == "done ");
}

TEST_CASE("cancelling a tween stops it in place, and a sequence ends all at once") {
    Stage stage;
    stage.Dance(3).RunDetached();
    stage.Pulse().RunDetached();
    RunFrame(0.5);
    stage.steps.clear();
    // Pulse registered last and is cut first, which ends its loop. Each cut of Dance resumes the
    // task, which registers its next tween while the cancellation is still under way. Those two
    // are cut as well, after a step to 1, whereas the tweens that were already running stop
    // without a step.
    stage.animations.CancelAll();
    CHECK(stage.recorded == "rests cut cut cut ");
    CHECK(stage.steps == std::vector<float>{1, 1});  // of tweens that were registered after the cancellation
    CHECK_FALSE(stage.animations.IsAny());
    RunFrame(1);
    CHECK(stage.steps.size() == 2);
}

TEST_CASE("a tween that settles takes its last step when it is cut short, alone or in a group") {
    Stage stage;
    Tween tween = stage.Steps(1);
    tween.settles = true;
    stage.animations.Register(tween, stage.Record("alone"));
    stage.animations.Register(tween, stage.Record("group"), "flight");
    // This member doesn't settle, so the cancellation below adds two steps of 1, not three.
    stage.animations.Register(stage.Steps(1), {}, "flight");
    RunFrame(0.25);
    stage.steps.clear();
    stage.animations.CancelAll();
    CHECK(stage.steps == std::vector<float>{1, 1});
    CHECK(stage.recorded == "group! alone! ");

    auto item = Make<Stage>();
    tween.target = item;
    stage.animations.Register(tween);
    // Settling would call the step for a target that no longer exists, so the tween has to end
    // without it.
    Destroy(*item);
    RunFrame();
    CHECK(stage.steps.size() == 2);  // nothing is left to settle
}

TEST_CASE("a pause stops running tweens and their delays, but not tweens that begin later") {
    Stage stage;
    Animations& animations = stage.animations;
    animations.PauseAll();
    Tween tween = stage.Steps(1);
    tween.delay = 0.5f;
    animations.Register(tween, stage.Record("old"));
    animations.ResumeAll();  // there was nothing to resume
    // Uses up half of the delay. The other 0.25 s must survive the pause, which is why the first
    // frame after ResumeAll steps with 0 and not with a later value.
    RunFrame(0.25);
    animations.PauseAll();
    animations.Register({.seconds = 1}, stage.Record("new"));
    for (int i = 0; i < 10; ++i) RunFrame(0.25);
    CHECK(stage.steps.empty());
    CHECK(stage.recorded == "new ");
    animations.ResumeAll();
    for (int i = 0; i < 3; ++i) RunFrame(0.25);
    CHECK(stage.steps == std::vector<float>{0, 0.25f, 0.5f});
    animations.PauseAll();
    // A paused tween is still registered, so cancelling it reports a forced end.
    animations.CancelAll();
    CHECK(stage.recorded == "new old! ");
}

TEST_CASE("other animations are paused, finished and cancelled like tweens") {
    Stage stage;
    const Tween film{.seconds = Animations::UntilFinished,
                     .hold = [&](bool held) { stage.recorded += held ? "held " : "goes on "; }};
    const int id = stage.animations.Register(film, stage.Record("film"), "flight");
    stage.animations.Register({.seconds = 1}, {}, "flight");
    // However long the frames are, the film goes on, while the other member of its group ends
    // after 1 s. Finish therefore ends the last member, and the group reports without "!" because
    // finishing isn't a cut.
    RunFrame(100);
    RunFrame(100);
    CHECK(stage.animations.Exists(id));
    stage.animations.PauseGroup("flight");
    stage.animations.Resume(id);
    stage.animations.Finish(id);
    CHECK(stage.recorded == "held goes on film ");
}

TEST_CASE("a group of animations that play repeatedly reports once all have ended") {
    Stage stage;
    const Tween film{.seconds = Animations::UntilFinished};
    const int first = stage.animations.Register(film, stage.Record("films"), "films"),
              second = stage.animations.Register(film, {}, "films");
    for (int i = 0; i < 2; ++i) {
        stage.animations.Report(first);
        // A second report of the same member doesn't stand in for the other one. After both have
        // reported, the count starts afresh, so the next round needs both again.
        stage.animations.Report(first);
        CHECK(stage.recorded == "");
        stage.animations.Report(second);
        CHECK(std::exchange(stage.recorded, "") == "films ");
    }
}

TEST_CASE("a tween that restarts itself forever can't freeze the game") {
    Stage stage;
    stage.Stubborn().RunDetached();
    // Each cut resumes the task, which registers another tween at once. CancelAll has to return
    // although it can't reach a state without tweens.
    stage.animations.CancelAll();
    CHECK(stage.animations.IsAny());
}

TEST_CASE("a group of tweens reports once, through its first member, when all have ended") {
    Stage stage;
    // The group must already be gone when its completion runs, so that a completion can start a
    // new group of the same name.
    auto isGone = [&](bool forced) {
        stage.recorded += stage.animations.Exists("flight") ? "too early" : forced ? "group! " : "group ";
    };
    stage.animations.Register(stage.Steps(1), isGone, "flight");
    int second = stage.animations.Register(stage.Steps(2), stage.Record("second"), "flight");
    stage.animations.Register(stage.Steps(3), stage.Record("third"), stage);
    RunFrame(1.5);
    CHECK(stage.recorded == "");
    // The first member ended normally at 1 s, but one cut member makes the whole group count as
    // forced. The completion of the second is dropped.
    stage.animations.Cancel(second);
    CHECK(stage.recorded == "group! ");
    stage.animations.CancelGroup(stage);
    CHECK(stage.recorded == "group! third! ");

    stage.recorded.clear();
    stage.animations.Register(stage.Steps(1), isGone, "flight");
    stage.animations.Register(stage.Steps(0.5f), {}, "flight");
    const int alone = stage.animations.Register(
        stage.Steps(1), [&](bool) { stage.animations.Register(stage.Steps(1), stage.Record("joined"), "flight"); });
    // The completion of this tween adds a member to a group that is already running. The group
    // then waits for it too, yet still reports through its first member, so "joined" isn't logged.
    stage.animations.Cancel(alone);
    for (int i = 0; i < 3; ++i) RunFrame(1);
    CHECK(stage.recorded == "group ");
}

TEST_CASE("a tween ends with its target, and before its owner") {
    auto stage = Make<Stage>();
    auto item = Make<Stage>();
    Tween tween = stage->Steps(5);
    tween.target = item;
    stage->animations.Register(tween, stage->Record("item"));
    RunFrame();
    Destroy(*item);
    RunFrame();
    CHECK(stage->recorded == "item! ");

    std::string last;
    // The completion checks that the owner is still intact while its tweens are being ended.
    stage->animations.Register(stage->Steps(5), [&last, &stage](bool forced) {
        last = forced && stage->StillExists() ? "whole" : "too late";
    });
    Destroy(*stage);
    CHECK(last == "whole");
    RunFrame();
}

TEST_CASE("an exception in a tween's step only ends that tween") {
    Stage stage;
    // The throwing step counts as a forced end, and the tween registered after it goes on
    // undisturbed.
    stage.animations.Register({.seconds = 1, .step = [](float) { throw std::runtime_error("broken"); }},
                              stage.Record("broken"));
    stage.animations.Register(stage.Steps(1), stage.Record("whole"));
    RunFrame(1);
    RunFrame(1);
    CHECK(stage.recorded == "broken! whole ");
}

TEST_CASE("movement along a path has a constant speed and passes through all points") {
    // The outer two points only shape the ends of the curve: the path itself runs from the second
    // point to the fourth.
    const Vector2 points[] = {{-50, 0}, {0, 0}, {100, 50}, {200, 0}, {250, 0}};
    Spline path(points);
    CHECK(path.At(0) == Vector2(0, 0));
    CHECK(path.At(1) == Vector2(200, 0));
    CHECK(path.At(0.5f).x == doctest::Approx(100).epsilon(0.02));
    CHECK(path.At(0.5f).y == doctest::Approx(50).epsilon(0.02));
    Vector2 before = path.At(0);
    for (int i = 1; i <= 20; ++i) {
        Vector2 now = path.At(static_cast<float>(i) / 20);
        // A chord is slightly shorter than the arc it spans, hence the tolerance.
        CHECK((now - before).Length() == doctest::Approx(path.Length() / 20).epsilon(0.02));
        before = now;
    }
}
