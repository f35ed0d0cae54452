/*
 * Tests the container that hands out services by interface, both from C++ and from scripts. A
 * service is registered under one interface, announced to the callbacks that wait for it, and
 * found until the container is disposed. Sample clocks note their disposal in a shared list, which
 * the fixture empties before each of its tests. The last test uses a real database instead, to
 * check the order in which the end of a run takes things down.
 */
#include "engine/core/container.h"

#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/core/handlers_holder.h"
#include "engine/database/data_access.h"
#include "platform/lua/state.h"
#include "platform/objects/object.h"
#include "platform/types/describe.h"
#include "tests/database.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

namespace {

struct IClock {
    virtual ~IClock() = default;
    virtual int Hour() const = 0;
};
struct IOther {
    virtual ~IOther() = default;
    virtual void Other() = 0;
};
std::vector<std::string> disposed;

// Its disposal is noted before hour 0 throws, so the list also shows services whose disposal
// failed.
struct Clock : Owner, IClock, IDisposable {
    explicit Clock(int hour) : hour(hour) {}
    int Hour() const override { return hour; }
    void Dispose() override {
        disposed.push_back(std::to_string(hour));
        if (hour == 0) throw std::runtime_error("stuck");
    }
    int hour;
};
// Has two interfaces, of which a test registers only one to see whether the other is found as
// well.
struct Alarm : Clock, IOther {
    Alarm() : Clock(6) {}
    void Other() override {}
};
void Describe() {
    Class<IClock> interface("Test.IClock");
    interface.property("Hour", &IClock::Hour);
    Class<IOther> other("Test.IOther");
    Class<Clock> clock("Test.Clock");
    clock.bases<IClock>();
    // Lets scripts create a clock with Clock(7).
    clock.constructor<int>();
    Class<Alarm> alarm("Test.Alarm");
    alarm.bases<Clock, IOther>();
}

struct Fixture : Logged {
    Fixture() {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeLua, DescribeCore, Describe});
        disposed.clear();
    }
    // The container outlives a test, so services left in it would make the next registration of
    // the same interface fail. This body runs before the base class is destroyed, so the log is
    // still being collected.
    ~Fixture() { Container::Dispose(); }
};

}  // namespace

TEST_CASE_FIXTURE(Fixture, "an interface can only be registered once") {
    std::vector<int> received;
    for (int i : {1, 2}) {
        // Nothing is registered yet, so both callbacks wait. The clock of hour 5 then gives 1 * 10
        // + 5 = 15 and 2 * 10 + 5 = 25, in the order of asking.
        Container::CallOnRegister<IClock>(
            [&, i](std::shared_ptr<IClock> clock) { received.push_back(i * 10 + clock->Hour()); });
    }
    CHECK_THROWS_AS(Container::Get<IClock>(), GoneError);
    CHECK(lines == std::vector<std::string>{"There is no registered instance of 'Test.IClock'!"});
    Container::Register<IClock>(Make<Clock>(5));
    CHECK(received == std::vector{15, 25});
    // With the service already there, the callback runs at once, within this call.
    Container::CallOnRegister<IClock>([&](std::shared_ptr<IClock>) { received.push_back(0); });
    CHECK(received.back() == 0);
    CHECK_THROWS_WITH(Container::Register<IClock>(Make<Clock>(6)), "'Test.IClock' type already registered!");
    // The refused second clock hasn't replaced the first.
    CHECK(Container::Get<IClock>()->Hour() == 5);
    CHECK_THROWS_WITH(Container::Register<IOther>(std::shared_ptr<IOther>()),
                      "Object instance with interface 'IOther' is not assigned!");
    CHECK_FALSE(Container::Find<IOther>());
}

TEST_CASE_FIXTURE(Fixture, "scripts register and find services by name") {
    LuaState state("test");
    // TryGet returns whether it found something and then the service, so a missing one is no error
    // for the script.
    state.Run(
        "import('Game', 'DeduzUrazod') import('Game', 'Test') Container.Register('Test.IClock', Clock(7))\n"
        "hour = Container.Get('Test.IClock').Hour  found, other = Container.TryGet('Test.IOther')",
        "main");
    CHECK(state.Get("hour").To<int>() == 7);
    CHECK(!state.Get("found").To<bool>());
    CHECK(Container::Get<IClock>()->Hour() == 7);
    // Refused in turn are a class in place of an interface, an object that lacks the interface,
    // and no object at all. The errors begin with the script's name and line.
    const std::pair<const char*, const char*> wrong[] = {
        {"Container.Register('Test.Clock', Clock(1))", "main:1: 'Test.Clock' must be a full interface name!"},
        {"Container.Register('Test.IOther', Clock(1))",
         "main:1: Object instance (Test.Clock) must inherit a provided interface 'Test.IOther'!"},
        {"Container.Register('Test.IOther', nil)",
         "main:1: Object instance with interface 'Test.IOther' is not assigned!"},
    };
    for (const auto& [code, error] : wrong) CHECK_THROWS_WITH_AS(state.Run(code, "main"), error, ScriptError);
}

TEST_CASE_FIXTURE(Fixture, "a service is also found by other interfaces of its class") {
    const std::shared_ptr<Alarm> alarm = Make<Alarm>(), other = Make<Alarm>();
    std::shared_ptr<IOther> awaited;
    Container::CallOnRegister<IOther>([&](const std::shared_ptr<IOther>& found) { awaited = found; });
    Container::Register<IClock>(alarm);
    // Registering the alarm as a clock also serves the callback that waits for its other
    // interface.
    CHECK(awaited == alarm);
    CHECK(Container::Find<IOther>() == alarm);
    Container::Register<IOther>(other);
    // A service registered for exactly this interface goes before one that merely has it. The
    // clock's own registration is unaffected.
    CHECK(Container::Find<IOther>() == other);
    CHECK(Container::Find<IClock>() == alarm);
}

TEST_CASE_FIXTURE(Fixture, "services are disposed in order, even if one of them throws") {
    struct Second : Owner, IOther, IDisposable {
        void Other() override {}
        void Dispose() override { disposed.push_back("second"); }
    };
    // Hour 0 makes the first disposal throw. The error is logged under the interface's name, and
    // the second service still gets its turn.
    Container::Register<IClock>(Make<Clock>(0));
    Container::Register<IOther>(Make<Second>());
    Container::Dispose();
    CHECK(disposed == std::vector<std::string>{"0", "second"});
    CHECK(lines == std::vector<std::string>{"Test.IClock: stuck"});
    CHECK_FALSE(Container::Find<IClock>());
    // The container is empty by now, so nothing is disposed twice.
    Container::Dispose();
    CHECK(disposed.size() == 2);
}

TEST_CASE_FIXTURE(GameDatabase, "until a run has ended, services can store data and call handlers") {
    struct Last final : IOther {
        void Other() override {}
        // Runs when the last reference is gone. The handler it calls writes to the database, so
        // both must still work at that moment.
        ~Last() override { HandlersHolder::Instance().CallAction("end"); }
    };
    HandlersHolder::Instance().AddHandler("end", Action<>([] { DataAccess::GlobalValueSet("end", "destroyed"); }));
    // The test keeps no reference of its own, which leaves the service's lifetime to the
    // container.
    Container::Register<IOther>(std::make_shared<Last>());
    const Errors errors;
    // Services have to go first, then handlers and the database. In another order the value below
    // would be missing or an error would be logged.
    EndRun();
    CHECK_FALSE(DataRequesterLocal::Connection().IsOpen());
    CHECK_FALSE(HandlersHolder::Instance().CallAction("end"));
    CHECK(errors.lines.empty());
    OpenDatabase();
    CHECK(DataAccess::GlobalValueGetAs<std::string>("end") == "destroyed");
}
