/*
 * Tests which objects a container hands out and what it logs when it can't. One test follows
 * shared and newly made services into a structure built from them, the other provokes conflicts
 * and failed lookups. Both compare the logged lines as a whole and in order, so moving a call that
 * logs changes the expected list.
 */
#include "engine/extras/tools/ioc_container.h"

#include <doctest/doctest.h>

#include "tests/logged.h"

using DeduzUrazod::IoCContainer;

namespace {

struct IBoard {
    virtual ~IBoard() = default;
    virtual int Cells() const = 0;
};
struct IOwned {
    virtual ~IOwned() = default;
    virtual int Owner() const = 0;
};
// Implements both interfaces, so that one object can serve two registrations.
struct Board final : IBoard, IOwned {
    explicit Board(int cells = 9) : cells(cells) {}
    int Cells() const override { return cells; }
    int Owner() const override { return 5; }
    int cells;
};
struct IClock {
    virtual ~IClock() = default;
    virtual int Hour() const = 0;
};
struct Rules {
    std::shared_ptr<IBoard> board;
    std::shared_ptr<IOwned> owned;
    std::shared_ptr<IClock> clock;
};

}  // namespace

TEST_CASE_FIXTURE(Logged, "a container creates its services with what their constructors need") {
    IoCContainer level;
    level.RegisterObject<Rules, IBoard, IOwned, IClock>({});
    level.RegisterSingleton<IBoard, Board>();
    level.RegisterSingleton<IOwned, Board>();  // the same class, so the same object
    const auto rules = level.Resolve<Rules>();
    CHECK(rules->board->Cells() == 9);
    // The cast crosses from one base of Board to the other; equal addresses prove that the
    // registrations share one object.
    CHECK(rules->owned.get() == dynamic_cast<IOwned*>(rules->board.get()));
    CHECK(rules->owned->Owner() == 5);
    // A missing dependency is passed as null and logged, and Rules is still created.
    CHECK(!rules->clock);
    CHECK(lines == std::vector<std::string>{"IoCContainer: The type IClock is not registered"});
    const auto next = level.Resolve<Rules>();
    CHECK(next != rules);
    CHECK(next->board == rules->board);
}

TEST_CASE_FIXTURE(Logged, "a container keeps the first registration and reports the others") {
    IoCContainer level;
    const auto board = std::make_shared<Board>(4);
    level.RegisterSingleton<IBoard>(board);
    level.RegisterSingleton<IBoard>(std::make_shared<Board>());
    level.Register<IOwned, Board>();
    CHECK(level.Resolve<IBoard>() == board);
    CHECK(!level.Resolve<Rules>());
    // A null object still makes the type known: the Resolve before this logs two lines, the one
    // after it just "Can't resolve".
    level.RegisterObjectSingleton(std::shared_ptr<Rules>());  // doesn't exist yet
    CHECK(!level.Resolve<Rules>());
    CHECK(lines == std::vector<std::string>{"IoCContainer: Register. IBoard is already registered",
                                            "IoCContainer: Register. IOwned has different instances",
                                            "IoCContainer: The type Rules is not registered",
                                            "IoCContainer: Resolve. Can't resolve Rules",
                                            "IoCContainer: Resolve. Can't resolve Rules"});
}
