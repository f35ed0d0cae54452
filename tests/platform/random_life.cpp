// Random life: owners do random things to each other in coroutines, event handlers, completions and destructors, from
// thousands of random seeds. Within seconds it finds bugs that no list of cases would, especially with sanitizers.
//
//   PONDRA_LIVES=5000 build/sanitize/tests/test_platform -tc="random life*"      PONDRA_LIFE=123 repeats one seed
#include <doctest/doctest.h>
#include <fcntl.h>
#include <unistd.h>

#include <cstdlib>
#include <random>

#include "platform/base/animations.h"
#include "platform/base/event.h"
#include "platform/base/frame.h"
#include "platform/base/task.h"
#include "platform/base/task_mutex.h"
#include "tests/number_from.h"

using namespace pond;

namespace {

class Being;

// What became of one animation's completion. The World and the handler share it, so it can still
// be checked after the handler is gone.
struct Completion {
    int calls = 0;
    bool mayBeSilent = false;
};

// Destroying an owner runs handlers, which may access this very list.
void Release(std::vector<std::shared_ptr<Being>>& list) { auto gone = std::exchange(list, {}); }

// The state of one life. Every choice is drawn from chance, whose numbers the C++ standard fixes
// for a given seed, so a seed repeats its life.
struct World {
    explicit World(unsigned seed) : chance(seed) {}

    // From 0 to limit - 1. The limit must be positive, so callers check for empty lists first.
    int Below(int limit) { return static_cast<int>(chance() % static_cast<unsigned>(limit)); }
    Being* Somebody() { return somebodies.empty() ? nullptr : somebodies[Below(somebodies.size())].get(); }
    // A copy, since actions add to refs and would move its elements. It may be null or expired, so
    // callers test it.
    Ref<Being> SomeRef() { return refs.empty() ? Ref<Being>() : refs[Below(refs.size())]; }
    void Act();
    // Keeps the first fault, since later ones may just follow from it. It doesn't throw, because
    // destructors and handlers call it too.
    void Fail(std::string what) {
        if (faults.empty()) faults = std::move(what);
    }

    std::minstd_rand chance;
    // Each action takes one from this budget, which ends the chains of handlers that cause each
    // other. At 0 all of them do nothing.
    int actions = 0;  // remaining
    int depth = 0;
    int locals = 0;  // locals of coroutines that currently exist
    // Owns the beings that aren't children of others; refs doesn't keep anything alive.
    std::vector<std::shared_ptr<Being>> somebodies;
    std::vector<Ref<Being>> refs;  // including expired ones
    std::vector<Task<int>> tasks;
    std::vector<std::shared_ptr<Completion>> completions;
    std::string faults;
    TaskMutex mutex;
    int holders = 0;  // of the mutex
};

// A local of a coroutine: its destructor acts when the coroutine ends or is destroyed.
struct Local {
    explicit Local(World& world) : world(world) { world.locals++; }
    // A copy would lower the count twice for one increase.
    Local(const Local&) = delete;
    ~Local() {
        world.locals--;
        try {
            if (world.Below(4) == 0) world.Act();
        } catch (const std::exception&) {  // destructors mustn't throw
        }
    }
    World& world;
};

// An owner whose handlers act at random and check the order of its end: it still exists in
// OnEnding, no longer in OnEnded, and is freed after that.
class Being : public Owner {
  public:
    using Owner::DropTasks;
    explicit Being(World& world) : world(world) {}
    ~Being() override {
        if (StillExists()) world.Fail("freed before it ended");
    }

    // Names the being and, through their own CollectParts, its children at all depths.
    void CollectParts(std::vector<Owner*>& parts) override {
        parts.push_back(this);
        for (auto& child : children) child->CollectParts(parts);
    }
    void OnEnding() override {
        if (!StillExists()) world.Fail("its last handler came too late");
        world.Act();
    }
    void OnLeave() override { world.Act(); }
    void OnEnded() override {
        if (StillExists()) world.Fail("it stands although it was destroyed");
        world.Act();
    }

    // The argument is the depth at which the event was raised. Deeper than 2, listeners stop
    // acting, so events can't set off each other too far.
    void Listen(int depth) {
        if (!StillExists()) world.Fail("a listener was notified after its end");
        if (depth < 3) world.Act();
    }
    // A listener that is a coroutine: the owner may be destroyed between the event and the next
    // frame, and then the rest mustn't run.
    Task<> ListenLater(int) {
        Local local(world);
        co_await NextFrame();
        CheckStands();
        world.Act();
    }
    // Has to follow directly after a co_await, before other actions get a chance to destroy the
    // owner.
    void CheckStands() {
        if (!StillExists()) world.Fail("a task was woken after its owner had gone");
    }

    // A task that acts and waits in turn. An exception from an action or from something awaited
    // ends it early and passes to whoever awaits it.
    Task<int> Live(int steps) {
        Local local(world);
        int sum = 0;
        for (int i = 0; i < steps; i++) {
            world.Act();
            sum += co_await OneStep(world.Below(11));
            CheckStands();
        }
        co_return sum;
    }
    Task<> HoldMutex() {
        Local local(world);
        const TaskMutex::Lock lock = co_await world.mutex.Acquire();
        CheckStands();
        // Declared after the lock, so it's destroyed before it: the count falls before the next
        // task can get the mutex.
        struct Holder {
            World& world;
            explicit Holder(World& world) : world(world) {
                if (++world.holders > 1) world.Fail("two tasks hold the mutex");
            }
            ~Holder() { world.holders--; }
        } holder(world);
        world.Act();
        co_await Seconds(world.Below(3) * 0.02);
        world.Act();
    }
    // Waits in one of eleven ways. Kinds 0 to 5 and 9 wait right in the switch, 6 to 8 choose a
    // task that is awaited below with a time limit, and 10 returns at once.
    Task<int> OneStep(int kind) {
        Local local(world);
        Ref<Being> other = world.SomeRef();
        // Lives outside of the switch, because the same task may be awaited twice.
        Task<int> awaited;
        switch (kind) {
            case 0: co_await NextFrame(); break;
            case 1: co_await EndOfFrame(); break;
            case 2: co_await Seconds(world.Below(4) * 0.02); break;
            case 3: co_await RealSeconds(world.Below(4) * 0.02); break;
            case 4: co_await animations.Play({.seconds = 0.05f, .target = other}); break;
            case 5: co_await (other ? other->happened.Wait() : Task<>()); break;
            case 6: awaited = other ? other->answer.Wait() : Task<int>(); break;
            case 7: awaited = world.tasks.empty() ? Task<int>() : world.tasks[world.Below(world.tasks.size())]; break;
            // That life can come back here through its own steps; the budget keeps them from
            // nesting without end.
            case 8: awaited = other && world.actions > 0 ? other->Live(2) : Task<int>(); break;
            case 9: co_await HoldMutex(); break;
            default: co_return 1;
        }
        if (kind < 6 || kind == 9) {
            CheckStands();
            world.Act();
            co_return 1;
        }
        int result = 0;
        try {
            result = co_await Within(0.05, awaited);
        } catch (const TimedOut&) {
            result = -1;
        }
        CheckStands();
        // Half of the time it waits again, without a limit: a timeout ends the waiting, not the
        // task.
        if (result < 0 && world.Below(2)) {
            result = co_await awaited;
            CheckStands();
        }
        co_return result;
    }

    World& world;
    std::vector<std::shared_ptr<Being>> children;
    Animations animations{*this};
    Event<int> event;
    Promise<> happened;
    Promise<int> answer;
    // Ids from this being's event. They stay here after a removal, so an id may be removed twice.
    std::vector<int> listeners;
};

// Registers an animation of up to 0.06 seconds whose steps and completion act too. Its target may
// be missing or already expired.
void Animate(World& world, Being& being) {
    auto completion = std::make_shared<Completion>();
    AnimationGroup group;
    if (world.Below(3) == 0) group = world.Below(2) ? "group" : "other group";
    completion->mayBeSilent = !group.IsNone();  // only the first member of a group reports
    world.completions.push_back(completion);
    Tween tween{.seconds = world.Below(3) * 0.03f, .delay = world.Below(2) * 0.02f, .target = world.SomeRef()};
    tween.step = [&world](float) {
        if (world.Below(8) == 0) world.Act();
    };
    being.animations.Register(tween, [&world, completion, self = Ref<Being>(&being)](bool) {
        completion->calls++;
        if (!self) world.Fail("a completion ran after its owner had gone");
        world.Act();
    }, group);
    // The owner was already destroyed, or was destroyed in the tween's only step.
    if (!being.StillExists() && !completion->calls) completion->mayBeSilent = true;
}

void World::Act() {
    if (actions <= 0 || depth >= 12) return;
    actions--;
    // Lowers the depth again in its destructor, also when an action throws.
    struct Deeper {
        int& depth;
        explicit Deeper(int& depth) : depth(++depth) {}
        ~Deeper() { depth--; }
    } deeper(depth);

    Ref<Being> being = SomeRef();
    int what = Below(33);
    // Without a living being the other actions have nothing to work on, so a new one is made. That
    // also starts each life, when refs is empty.
    if (what < 4 || !being) {
        auto made = Make<Being>(*this);
        refs.emplace_back(made);
        if (being && Below(2))
            being->children.push_back(std::move(made));
        else
            somebodies.push_back(std::move(made));
        return;
    }
    // Several labels on one action make it more likely: starting a task has three chances in 33.
    switch (what) {
        case 4: Destroy(*being); break;
        case 5:
            if (!somebodies.empty()) {
                // The pointer leaves the list before it's freed at the end of the block, since the
                // handlers of the dying being may change the list.
                size_t index = Below(somebodies.size());
                std::swap(somebodies[index], somebodies.back());
                auto gone = std::move(somebodies.back());  // may be the last pointer
                somebodies.pop_back();
            }
            break;
        case 6: Release(being->children); break;
        case 7:
        case 8: being->event.Raise(depth); break;
        case 9: being->listeners.push_back(being->event.Add(*being, &Being::Listen)); break;
        case 10:
            // The listener belongs to another being than the event, so either may go first.
            if (auto other = SomeRef()) being->event.Add(*other, &Being::ListenLater);
            break;
        case 11:
            if (auto other = SomeRef()) {
                being->listeners.push_back(being->event.Add(*other, [other](int depth) { other->Listen(depth); }));
            }
            break;
        case 12:
            if (!being->listeners.empty()) being->event.Remove(being->listeners[Below(being->listeners.size())]);
            break;
        case 13: being->event.Remove(*being, &Being::Listen); break;
        case 14: being->happened.Resolve(); break;
        case 15: being->answer.Resolve(1); break;
        case 16: being->answer.Fail(std::runtime_error("an answer")); break;
        // Replaces the promise, perhaps while tasks wait for it.
        case 17: being->answer = {}; break;
        case 18:
        case 19:
        case 20: tasks.push_back(being->Live(Below(5))); break;
        case 21: being->Live(3).RunDetached(); break;
        case 22:
            // Stops through a copy, because destructors of the stopped coroutine may change the
            // list of tasks.
            if (!tasks.empty()) Task<int>(tasks[Below(tasks.size())]).Stop();
            break;
        case 23:
            if (!tasks.empty()) tasks.erase(tasks.begin() + Below(tasks.size()));
            break;
        case 24:
        case 25:
        case 26: Animate(*this, *being); break;
        case 27: being->animations.Cancel(Below(4)); break;
        case 28: being->animations.CancelGroup("group"); break;
        case 29: being->animations.CancelAll(); break;
        // A frame within the running one, possibly from inside a handler or a destructor.
        case 30: RunFrame(0.02); break;
        case 31: throw std::runtime_error("by chance");
        case 32: being->DropTasks(); break;
    }
}

// Returns the first fault of this seed's life, or an empty string. Up to 40 * 3 * 30 = 3600
// actions happen in it.
std::string Live(unsigned seed) {
    const size_t owners = AllOwners().size();
    World world(seed);
    for (int frame = 0; frame < 40; frame++) {
        Frame outer(0.02, 0.02);
        for (int i = 0; i < 3; i++) {
            // What the third round leaves over is used by the handlers and tasks that run in
            // Animate and Finish.
            world.actions = 30;
            try {
                world.Act();
            } catch (const std::exception&) {
            }
        }
        outer.Animate();
        outer.Finish();
    }
    // Comes first, so that the handlers and destructors called below don't make anything new.
    world.actions = 0;
    world.refs.clear();
    Release(world.somebodies);
    world.tasks.clear();
    // Gives what is left a few frames to end; the checks below count on it.
    for (int i = 0; i < 3; i++) RunFrame(0.02);
    for (auto& completion : world.completions) {
        if (completion->calls > 1) world.Fail("a completion ran twice");
        if (completion->calls == 0 && !completion->mayBeSilent) world.Fail("a completion never ran");
    }
    if (world.locals != 0) world.Fail("a task was never dropped");
    if (world.mutex.IsLocked()) world.Fail("the mutex was never released");
    if (AllOwners().size() != owners) world.Fail("owners have leaked");
    return world.faults;
}

// Suppresses thousands of error messages that random failures cause.
struct Silence {
    // Keeps a second descriptor for the old target, from which the destructor restores it.
    int errors = dup(STDERR_FILENO);
    Silence() {
        int nothing = open("/dev/null", O_WRONLY);
        dup2(nothing, STDERR_FILENO);
        // Standard error has its own copy by now.
        close(nothing);
    }
    ~Silence() {
        dup2(errors, STDERR_FILENO);
        close(errors);
    }
};

}  // namespace

TEST_CASE("random life leaks nothing and never resumes a destroyed owner") {
    if (const char* seed = std::getenv("PONDRA_LIFE")) {
        // A single seed runs without Silence, so its error messages can be read.
        CHECK(Live(static_cast<unsigned>(std::atoi(seed))) == "");
        return;
    }
    RunFrame();  // frees what earlier tests have destroyed
    Silence silence;
    const int lives = NumberFrom("PONDRA_LIVES", 300);
    for (int seed = 1; seed <= lives; seed++) {
        // Names the seed in a failure, which PONDRA_LIFE can then repeat.
        CAPTURE(seed);
        REQUIRE(Live(static_cast<unsigned>(seed)) == "");
    }
}
