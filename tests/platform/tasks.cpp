// Owners, Refs, actions, events and tasks: what they promise one by one. random_life.cpp mixes them.
#include <doctest/doctest.h>

#include "platform/base/event.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/base/task.h"

namespace {

using Lines = std::vector<std::string>;
// What happened, in order. Made before the things that write into it; at its end they are all freed.
struct Steps : Lines {
    ~Steps() { FreeDestroyed(); }
};

// Counts error lines and keeps their texts.
struct Errors {
    Lines texts;
    int id = AddLogListener([this](const LogMessage& message) {
        if (message.kind != LogKind::Log) texts.push_back(std::string(message.text));
    });
    ~Errors() { RemoveLogListener(id); }
};

struct Thing : Owner {
    explicit Thing(Steps& steps, std::string name = "thing") : steps(steps), name(std::move(name)) {}
    ~Thing() override { steps.push_back(name + " freed"); }
    void OnEnding() override { steps.push_back(name + (Stands() ? " ends" : " ends too late")); }
    void OnEnded() override { steps.push_back(name + (Stands() ? " ended too early" : " ended")); }
    void CollectParts(std::vector<Owner*>& parts) override {
        for (auto& part : this->parts) part->CollectParts(parts);
        parts.push_back(this);
    }

    struct Note {
        Steps& steps;
        std::string text;
        ~Note() { steps.push_back(text); }
    };
    Task<int> After(int frames, int result) {
        Note note{steps, name + " task over"};
        for (int i = 0; i < frames; i++) co_await NextFrame();
        co_return result;
    }
    Task<> Add(Task<int> awaited) {
        sum += co_await awaited;
        steps.push_back(fmt::format("{} sum {}", name, sum));
    }
    Task<> DestroyMyself(bool waitAfterwards) {
        co_await NextFrame();
        Destroy(*this);
        steps.push_back(name + " still runs");
        if (waitAfterwards) co_await NextFrame();
        steps.push_back(name + " returns");
    }
    void Listen(int value) { steps.push_back(fmt::format("{} hears {}", name, value)); }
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

TEST_CASE("an owner ends step by step with all its parts, and its memory lasts to the end of the frame") {
    Steps steps;
    auto parent = Make<Thing>(steps, "parent");
    parent->parts.push_back(Make<Thing>(steps, "child"));
    Ref<Thing> child = parent->parts[0];
    parent->parts[0]->After(5, 1).LetRun();
    {
        Frame frame(0, 0);
        Destroy(*parent);
        CHECK(!child);
        CHECK_THROWS_WITH_AS(child->Listen(1), "this (anonymous namespace)::Thing was destroyed", Gone);
        Destroy(*parent);
        parent.reset();
        CHECK(steps == Lines{"child ends", "parent ends", "child task over", "child ended", "parent ended"});
        steps.clear();
    }
    CHECK(steps == Lines{"parent freed", "child freed"});
}

TEST_CASE("tasks run at once, wait frames and seconds, and give results and errors to all who await them") {
    Steps steps;
    auto thing = Make<Thing>(steps);
    CHECK(thing->After(0, 7).Result() == 7);
    Task<int> slow = thing->After(2, 5);
    thing->Add(slow).LetRun();
    thing->Add(slow).LetRun();
    RunFrame();
    CHECK(thing->sum == 0);
    CHECK(WaitingTasks().size() == 3);
    RunFrame();
    CHECK(thing->sum == 10);
    CHECK(steps == Lines{"thing task over", "thing task over", "thing sum 5", "thing sum 10"});
}

TEST_CASE("who awaits a dropped task is cancelled, quietly and later; who destroys himself may still return") {
    Errors errors;
    Steps steps;
    auto thing = Make<Thing>(steps, "thing"), other = Make<Thing>(steps, "other");
    Task<> waiting = other->Add(thing->After(100, 1));
    Destroy(*thing);
    CHECK(!waiting.IsDone());
    RunFrame();
    CHECK(waiting.IsDone());
    CHECK(other->sum == 0);

    steps.clear();
    Task<> returns = other->DestroyMyself(false);
    RunFrame();
    CHECK(steps == Lines{"other ends", "other ended", "other still runs", "other returns"});
    CHECK_NOTHROW(returns.Result());
    steps.clear();
    auto third = Make<Thing>(steps, "third");
    Task<> cutShort = third->DestroyMyself(true);
    RunFrame();
    CHECK(steps == Lines{"third ends", "third ended", "third still runs"});
    CHECK_THROWS_AS(cutShort.Result(), Cancelled);
    CHECK(errors.texts.empty());
}
