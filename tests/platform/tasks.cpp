// Owners, Refs, actions, events and tasks, one guarantee at a time. random_life.cpp combines them.
#include <doctest/doctest.h>
#include <fmt/format.h>

#include "platform/base/cleanup.h"
#include "platform/base/event.h"
#include "platform/base/frame.h"
#include "platform/base/object_pool.h"
#include "platform/base/task.h"
#include "platform/base/task_mutex.h"
#include "tests/logged.h"

using namespace pond;

namespace {

using Lines = std::vector<std::string>;
// A log of events, in order. Must be created before the objects that write to it; frees them all at its end.
struct Steps : Lines {
    // The vector is a base class and so still exists while this runs. Things that are freed here
    // can add their last line to it.
    ~Steps() { FreeDestroyed(); }
};

// An owner that logs each step of its life, so that a test can compare the order of events as a
// list. The texts with "too late" and "too early" appear if StillExists changes at the wrong
// moment: it must be true in OnEnding and false in OnEnded.
struct Thing : Owner {
    explicit Thing(Steps& steps, std::string name = "thing") : steps(steps), name(std::move(name)) {}
    ~Thing() override { steps.push_back(name + " freed"); }
    void OnEnding() override { steps.push_back(name + (StillExists() ? " ends" : " ends too late")); }
    void OnEnded() override { steps.push_back(name + (StillExists() ? " ended too early" : " ended")); }
    // Adds the parts before the owner itself, which is why a child's lines come before its
    // parent's. The parameter hides the member of the same name, hence the this->.
    void CollectParts(std::vector<Owner*>& parts) override {
        for (auto& part : this->parts) part->CollectParts(parts);
        parts.push_back(this);
    }

    // Lives in the frame of a coroutine, so its line is written when the task returns and also
    // when it is cancelled while waiting.
    struct Note {
        Steps& steps;
        std::string text;
        ~Note() { steps.push_back(text); }
    };
    // With 0 frames it never waits and is done when the call returns.
    Task<int> After(int frames, int result) {
        Note note{steps, name + " task over"};
        for (int i = 0; i < frames; i++) co_await NextFrame();
        co_return result;
    }
    Task<> Add(Task<int> awaited) {
        // The right side is evaluated first, so sum is read after the wait. Two tasks that wait at
        // the same time therefore both count: 0 + 5 + 5 = 10.
        sum += co_await awaited;
        steps.push_back(fmt::format("{} sum {}", name, sum));
    }
    Task<> DestroyMyself(bool waitAfterwards) {
        co_await NextFrame();
        // Destroy returns to this coroutine, which runs on to its next co_await and no further.
        // Using name is still possible, as the memory is freed later.
        Destroy(*this);
        steps.push_back(name + " still runs");
        if (waitAfterwards) co_await NextFrame();
        steps.push_back(name + " returns");
    }
    void Listen(int value) { steps.push_back(fmt::format("{} receives {}", name, value)); }
    Task<> ListenLater(int value) {
        co_await NextFrame();
        Listen(value);
    }

    Steps& steps;
    std::string name;
    std::vector<std::shared_ptr<Thing>> parts;
    int sum = 0;
};

}  // namespace

TEST_CASE("an owner ends step by step with all its parts, and its memory is freed at the end of the frame") {
    Steps steps;
    auto parent = Make<Thing>(steps, "parent");
    parent->parts.push_back(Make<Thing>(steps, "child"));
    Ref<Thing> child = parent->parts[0];
    // Waits for 5 frames, so it is still running when its owner is destroyed.
    parent->parts[0]->After(5, 1).RunDetached();
    {
        Frame frame(0, 0);
        Destroy(*parent);
        CHECK(!child);
        CHECK_THROWS_WITH_AS(child->Listen(1), "this (anonymous namespace)::Thing was destroyed", GoneError);
        Destroy(*parent);
        // Gives up the test's pointer to the parent, but no "freed" line follows until the Frame
        // ends.
        parent.reset();
        // Both owners are told that they are ending before the child's task is cancelled, and
        // OnEnded comes last. The second Destroy adds no lines.
        CHECK(steps == Lines{"child ends", "parent ends", "child task over", "child ended", "parent ended"});
        steps.clear();
    }
    CHECK(steps == Lines{"parent freed", "child freed"});
}

TEST_CASE("tasks start at once, wait for frames and seconds, and pass results and errors to all awaiters") {
    RunFrame(1);  // ends tasks of earlier tests
    Steps steps;
    auto thing = Make<Thing>(steps);
    CHECK(thing->After(0, 7).Result() == 7);
    Task<int> slow = thing->After(2, 5);
    thing->Add(slow).RunDetached();
    thing->Add(slow).RunDetached();
    RunFrame();
    CHECK(thing->sum == 0);
    // The slow task and the two that await it.
    CHECK(WaitingTasks().size() == 3);
    RunFrame();
    CHECK(thing->sum == 10);
    // The first line is from the task with 0 frames, the second from the slow one. Its awaiters
    // then resume in the order in which they began to wait.
    CHECK(steps == Lines{"thing task over", "thing task over", "thing sum 5", "thing sum 10"});
}

TEST_CASE("awaiting a destroyed task cancels quietly and later; a task that destroys itself may still return") {
    Errors errors;
    Steps steps;
    auto thing = Make<Thing>(steps, "thing"), other = Make<Thing>(steps, "other");
    Task<> waiting = other->Add(thing->After(100, 1));
    Destroy(*thing);
    // Destroying the owner of the awaited task doesn't resume the awaiter within the call; it is
    // cancelled in the next frame and never reaches the addition.
    CHECK(!waiting.IsDone());
    RunFrame();
    CHECK(waiting.IsDone());
    CHECK(other->sum == 0);

    steps.clear();
    Task<> returns = other->DestroyMyself(false);
    RunFrame();
    CHECK(steps == Lines{"other ends", "other ended", "other still runs", "other returns"});
    // The owner is gone, but the task had nothing left to wait for, so it ends normally. The third
    // one waits once more after Destroy and is cancelled there.
    CHECK_NOTHROW(returns.Result());
    steps.clear();
    auto third = Make<Thing>(steps, "third");
    Task<> cutShort = third->DestroyMyself(true);
    RunFrame();
    CHECK(steps == Lines{"third ends", "third ended", "third still runs"});
    CHECK_THROWS_AS(cutShort.Result(), Cancelled);
    // Cancelling is not an error and leaves nothing in the log.
    CHECK(errors.lines.empty());
}

TEST_CASE("a hundred thousand nested tasks don't overflow the stack") {
    Steps steps;
    auto thing = Make<Thing>(steps);
    struct Chain : Owner {
        Task<int> Next(Task<int> before) { co_return co_await before + 1; }
    };
    auto chain = Make<Chain>();
    // Must wait for a frame. If it were done at once, each Next would finish before the following
    // one starts, and nothing would be nested.
    Task<int> last = thing->After(1, 0);
    for (int i = 0; i < 100'000; i++) last = chain->Next(std::move(last));
    // One frame completes the whole chain from the inside out. If each task resumed its awaiter by
    // an ordinary nested call, this would be 100,000 levels deep.
    RunFrame();
    CHECK(last.Result() == 100'000);
}

TEST_CASE("a result can be read more than once") {
    struct Writer : Owner {
        Task<std::string> Write() { co_return "a text that is too long to be stored in place"; }
    };
    const auto writer = Make<Writer>();
    const Task<std::string> written = writer->Write();
    const std::string text = written.Result();
    // If the first call had moved the text out, this one would return an empty string. The text is
    // long because moving a short one may just copy it.
    CHECK(written.Result() == text);
}

TEST_CASE("a timeout stops a task that nobody else awaits, and never one that is done") {
    Steps steps;
    auto thing = Make<Thing>(steps);
    struct Patient : Owner {
        std::string recorded;
        Task<> Wait(Task<int> task) {
            try {
                // Moves its handle away, so a task that was passed as a temporary has no other
                // holder and can be stopped at the timeout.
                int result = co_await Within(1, std::move(task));
                recorded += fmt::format("{} ", result);
            } catch (const TimedOut&) {
                recorded += "late ";
            }
        }
    };
    auto patient = Make<Patient>();
    patient->Wait(thing->After(0, 1)).RunDetached();
    patient->Wait(thing->After(2, 2)).RunDetached();  // both are due in the same frame
    patient->Wait(thing->After(9, 3)).RunDetached();
    // The test keeps a handle, so the timeout ends the wait of patient but not this task.
    Task<int> kept = thing->After(4, 4);
    patient->Wait(kept).RunDetached();
    RunFrame(0.5);
    RunFrame(0.5);
    // After two frames and 1 second the second task is done and also due, and its result wins. The
    // tasks with 9 and 4 frames are late.
    CHECK(patient->recorded == "1 2 late late ");
    // What still waits is the kept task, which needs 2 more frames; the one with 9 frames was
    // stopped.
    CHECK(WaitingTasks().size() == 1);
    RunFrame();
    RunFrame();
    CHECK(kept.Result() == 4);
}

TEST_CASE("a mutex admits one task at a time, in order, and the next one when the holder ends in any way") {
    struct Worker : Owner {
        TaskMutex& mutex;
        // Only log is a reference; name is a string of its own.
        std::string &log, name;
        Worker(TaskMutex& mutex, std::string& log, std::string name) : mutex(mutex), log(log), name(std::move(name)) {}
        Task<> Work(bool fails) {
            // The lock is a local of the coroutine, so it is released when the task returns,
            // throws or is cancelled.
            const TaskMutex::Lock lock = co_await mutex.Acquire();
            log += name;
            co_await NextFrame();
            if (fails) throw std::runtime_error("strike");
            co_await NextFrame();
            log += "-";
        }
    };
    // A worker logs its letter when it gets the mutex and "-" when it finishes. In "AB-C-" worker
    // A got it but didn't finish, and B and C still had their turns.
    const struct {
        const char *what, *log;
        int destroyed = -1;  // index of the worker that is destroyed while the first one holds the mutex
        bool fails = false;
    } cases[] = {{"all finish", "A-B-C-"},
                 {"the holder is cancelled", "AB-C-", 0},
                 {"a waiting task is cancelled", "A-C-", 1},
                 {"the last task is cancelled", "A-B-", 2},
                 {"the holder throws", "AB-C-", -1, true}};
    for (const auto& c : cases) {
        CAPTURE(c.what);
        const Errors errors;
        // Created before the workers, which hold references to the mutex and the log.
        TaskMutex mutex;
        std::string log;
        std::shared_ptr<Worker> workers[3];
        for (int i = 0; i < 3; i++) {
            workers[i] = Make<Worker>(mutex, log, std::string(1, static_cast<char>('A' + i)));
            workers[i]->Work(c.fails && i == 0).RunDetached();
        }
        CHECK(log == "A");
        if (c.destroyed >= 0) Destroy(*workers[c.destroyed]);
        CHECK(log == "A");  // the next one never starts within the call
        // True even if the holder was just destroyed: the mutex doesn't appear free while others
        // are waiting for it.
        CHECK(mutex.IsLocked());
        // A worker holds the mutex for 2 frames, so three of them need 6, and the rest is room for
        // passing it on.
        for (int i = 0; i < 8; i++) RunFrame();
        CHECK(log == c.log);
        CHECK_FALSE(mutex.IsLocked());
        // The exception of a detached task is logged, a cancellation isn't.
        CHECK(errors.lines.size() == (c.fails ? 1 : 0));
    }
}

TEST_CASE("a cleanup runs exactly once, however its task ends") {
    struct Loader : Owner {
        int resets = 0, resetsBeforeEnd = 0;
        Task<> Load(Task<> awaited, bool resetsEarly) {
            // Throws on purpose, after counting: an error in a cleanup must be logged without
            // keeping the task from ending.
            Cleanup loaded([this] {
                resets++;
                throw std::runtime_error("reset");
            });
            co_await awaited;
            if (resetsEarly) loaded.Run();
            // Reached if the task runs to its end. It is 1 if the cleanup was run early and 0 if
            // that is still to come, when loaded is destroyed.
            resetsBeforeEnd = resets;
        }
    };
    enum class End { Returns, ResetsEarly, Throws, IsCancelled, IsStopped, LosesOwner };
    for (const End end :
         {End::Returns, End::ResetsEarly, End::Throws, End::IsCancelled, End::IsStopped, End::LosesOwner}) {
        CAPTURE(static_cast<int>(end));
        const Errors errors;
        const auto loader = Make<Loader>();
        // In an optional so that it can be destroyed without an answer, which cancels the task
        // that waits for it.
        std::optional<Promise<>> awaited(std::in_place);
        const Task<> loading = loader->Load(awaited->Wait(), end == End::ResetsEarly);
        CHECK(loader->resets == 0);
        switch (end) {
            case End::Throws: awaited->Fail(std::runtime_error("load")); break;
            case End::IsCancelled: awaited.reset(); break;
            case End::IsStopped: loading.Stop(); break;
            case End::LosesOwner: Destroy(*loader); break;
            default: awaited->Resolve();
        }
        RunFrame();
        CHECK(loader->resets == 1);
        CHECK(loader->resetsBeforeEnd == (end == End::ResetsEarly));
        // In the Throws case the "load" error stays in the stored task until that is released, so
        // the first line is still that of the cleanup.
        CHECK(errors.lines.at(0).contains("reset"));
    }
    FreeDestroyed();
}

TEST_CASE("work on a thread returns to the main thread with its result or error") {
    Steps steps;
    auto thing = Make<Thing>(steps);
    // Gives -1 if it runs on the main thread, so the sum of 42 below also proves that it ran on
    // another one.
    Task<int> sum = Background([] { return IsMainThread() ? -1 : 42; });
    Task<> fails = Background([] { throw std::runtime_error("disk full"); });
    CHECK(ExternalWork::IsPending());
    thing->Add(sum).RunDetached();
    while (!sum.IsDone() || !fails.IsDone()) RunFrame();
    CHECK(thing->sum == 42);
    CHECK_THROWS_WITH(fails.Result(), "disk full");
    CHECK(!ExternalWork::IsPending());
}

TEST_CASE("a pool reuses returned objects after resetting them, and only creates new ones if it is empty") {
    int made = 0;
    // The 1 is the number of objects made in advance, before the first Get. The second Get finds
    // the pool empty and makes "2".
    ObjectPool<std::string> texts([&] { return std::make_unique<std::string>(std::to_string(++made)); },
                                  [](std::string& text) { text = "clean"; }, 1);
    CHECK(made == 1);
    auto first = texts.Get(), second = texts.Get();
    CHECK(*second == "2");
    texts.Return(std::move(first));
    // The returned "1" comes back with the text that the reset function gave it, and made stays at
    // 2.
    CHECK(*texts.Get() == "clean");
    CHECK(made == 2);
}

TEST_CASE("an answer resumes all awaiters within the call that gives it; without one they are cancelled") {
    Steps steps;
    auto thing = Make<Thing>(steps);
    auto answer = std::make_unique<Promise<int>>();
    CHECK(!answer->IsAwaited());
    thing->Add(answer->Wait()).RunDetached();
    thing->Add(answer->Wait()).RunDetached();
    CHECK(answer->IsAwaited());
    answer->Resolve(4);
    // The first answer counts: both awaiters have added 4 already, and the 5 changes nothing.
    answer->Resolve(5);
    CHECK(thing->sum == 8);
    *answer = {};
    Task<> waits = thing->Add(answer->Wait());
    // Destroys the promise without an answer. The awaiter learns of it in the next frame, not
    // within this call.
    answer.reset();
    RunFrame();
    CHECK_THROWS_AS(waits.Result(), Cancelled);
}

TEST_CASE("an error that nobody awaits is logged with its origin; that of a stored task when it is released") {
    Errors errors;
    struct Clumsy : Owner {
        Task<> Fall() {
            co_await NextFrame();
            throw std::runtime_error("ouch");
        }
    };
    auto clumsy = Make<Clumsy>();
    clumsy->Fall().RunDetached();
    Task<> kept = clumsy->Fall();
    Task<> checked = clumsy->Fall();
    RunFrame();
    // Three tasks have failed, but only the detached one is logged so far. The other two errors
    // wait in their handles.
    CHECK(errors.lines.size() == 1);
    CHECK(errors.lines[0].find("Fall, tasks.cpp:") != std::string::npos);
    CHECK_THROWS(checked.Result());
    // Its error was read through Result, so releasing the task logs nothing; kept was never read
    // and logs its error when released.
    checked = {};
    CHECK(errors.lines.size() == 1);
    kept = {};
    CHECK(errors.lines.size() == 2);
}

TEST_CASE("listeners are called in order, and new ones reuse the most recently freed places") {
    Steps steps;
    Event<int> event;
    auto thing = Make<Thing>(steps);
    // Copies the name, as the listener outlives this call, and returns the number that Remove
    // takes.
    auto add = [&](const std::string& name) { return event.Add(*thing, [&, name](int) { steps.push_back(name); }); };
    auto notify = [&] {
        steps.clear();
        event.Raise(1);
        return fmt::format("{}", fmt::join(steps, ""));
    };
    int a = add("A"), b = add("B"), c = add("C");
    event.Remove(b);
    // Takes the middle place that B left, so it is called between A and C.
    add("D");
    CHECK(notify() == "ADC");
    event.Remove(a);
    event.Remove(c);
    // An empty action gets 0 and takes up no place. E then gets the place freed last, C's, and F
    // gets A's, which gives "FDE".
    CHECK(event.Add(Action<int>()) == 0);
    add("E");
    int f = add("F");
    CHECK(notify() == "FDE");
    // F now has the place of A, but the old number of A doesn't remove it.
    CHECK(!event.Remove(a));

    // Changes during an event take effect with the next one.
    event.Add(*thing, [&](int) {
        // Succeeds in the first of the two events alone, so G is added once. It takes the place of
        // F and is first called in the second event.
        if (event.Remove(f)) add("G");
        steps.push_back("*");
    });
    CHECK(notify() == "FDE*");
    CHECK(notify() == "GDE*");
    // The listeners all belong to thing, so destroying it empties the event without a call to
    // Remove.
    Destroy(*thing);
    CHECK(notify() == "");
    CHECK(event.IsEmpty());
}

TEST_CASE("adding a method twice registers it once, and a listener that throws doesn't stop the others") {
    Errors errors;
    Steps steps;
    Event<int> event;
    auto thing = Make<Thing>(steps, "first"), other = Make<Thing>(steps, "other");
    CHECK(event.Add(*thing, &Thing::Listen) > 0);
    // The repeated method gets 0 and is logged as an error. The two lambdas below are different
    // actions of the same owner and are both accepted.
    CHECK(event.Add(*thing, &Thing::Listen) == 0);
    CHECK(errors.lines.size() == 1);
    event.Add(*thing, [](int) { throw std::runtime_error("deaf"); });
    event.Add(*thing, [](int) { throw std::logic_error("mute"); });
    event.Add(*other, &Thing::ListenLater);
    event.Raise(3);
    // One line for the repeated method and one for each of the two exceptions. The listeners after
    // them are still called.
    CHECK(errors.lines.size() == 3);
    RunFrame();
    CHECK(steps == Lines{"first receives 3", "other receives 3"});
    CHECK(event.Remove(*thing, &Thing::Listen));

    // An owner at the address of a destroyed one is a different owner.
    std::optional<Thing> reused;
    for (std::string name : {"old", "new"}) {
        // Destroys the previous Thing and builds the next one in the same storage, so both have
        // the same address. A comparison by address alone would take the second Add for a
        // repetition and return 0.
        reused.emplace(steps, name);
        CHECK(event.Add(*reused, &Thing::Listen) > 0);
    }
}
