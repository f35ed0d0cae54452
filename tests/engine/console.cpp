/*
 * Tests the developer console without its window: command lines go in as text, and what the
 * console says comes back as text. A small wrapper collects the answers, and a sample class
 * provides a method, a field and a static function to be marked as commands. Marked members can
 * only be called after registration, by class name for the static ones or with an object for the
 * others. The remaining tests cover read-only values, suggestions, completion and the history of
 * entered lines.
 */
#include <doctest/doctest.h>
#include <fmt/format.h>

#include "engine/ui/console/commands.h"
#include "platform/types/describe.h"
#include "tests/logged.h"

using namespace DeduzUrazod;
using Console::Commands, Console::Texts;

namespace {

struct Typed {
    Commands commands;
    std::string said;
    // Clears the earlier answer first, so that a check sees only what the latest line has said.
    bool Run(const std::string& line) {
        said.clear();
        return commands.Run(line, [this](LogKind, const std::string& text) { said += text; });
    }
};

struct Garden {
    int trees = 2;
    void Grow(int count) { trees += count; }
    static inline int visits = 0;
    static void Visit() { ++visits; }
    static void Describe() { Class<Garden>("Test.Garden"); }
};

}  // namespace

TEST_CASE("a console line calls a function with its arguments, or reports what is wrong") {
    Typed console;
    std::string got;
    console.commands.Add<int, std::string>("Give", "Adds items: count, name", [&](int count, const std::string& item) {
        got = fmt::format("{} {}", count, item);
    });
    struct Case {
        std::string line, said, got;
    };
    // Names match in any letter case and blanks around arguments are dropped, but "rose bush"
    // keeps its inner one because only commas separate arguments. A wrong number of arguments and
    // an unreadable one give different messages.
    const Case cases[] = {
        {" give  3, rose bush ", "", "3 rose bush"}, {"GIVE 3", "Wrong number of parameters!", ""},
        {"give", "Wrong number of parameters!", ""}, {"give x, rose", "Something wrong with parameter(s)!", ""},
        {"take 3", "Unknown command: take", ""},
    };
    for (const Case& each : cases) {
        CAPTURE(each.line);
        got.clear();
        console.Run(each.line);
        CHECK(console.said == each.said);
        CHECK(got == each.got);
    }
}

TEST_CASE("the marked members of an object or a class become commands when it is registered") {
    Typed console;
    DescribeTypes({DescribeBase, Garden::Describe});
    // The key 0 is the index of the argument that the suggestions belong to.
    console.commands.Mark("grow", "", &Garden::Grow, {{0, [] { return Texts{"30"}; }}});
    console.commands.Mark("trees", "", &Garden::trees);
    console.commands.MarkStatic<Garden>("visit", "", Garden::Visit);
    console.Run("visit");
    // Marking only notes the member; there is no command until its class or an object is
    // registered.
    CHECK(console.said == "Unknown command: visit");
    console.commands.RegisterCommands("Test.Garden");
    console.Run("visit");
    CHECK(Garden::visits == 1);
    console.Run("grow 3");
    // A class name alone provides no object to call the method on, so only the static member has
    // become a command.
    CHECK(console.said == "Unknown command: grow");

    console.commands.RemoveAll();
    const auto garden = std::make_shared<Garden>();
    console.commands.RegisterCommands(garden);
    CHECK(console.commands.Suggestions("grow 3") == Texts{"30"});
    console.Run("grow 3");
    // The new garden starts with 2 trees, and 3 more make 5.
    CHECK(garden->trees == 5);
    console.Run("trees 7");
    console.Run("trees");
    CHECK(console.said == "trees = 7");
    CHECK_FALSE(console.Run("trees many"));
    // Text that isn't a number leaves the value of the previous assignment in place.
    CHECK(garden->trees == 7);
    const Errors errors;
    console.commands.RegisterCommands("Test.Park");
    console.commands.RegisterCommands(garden);  // its commands exist already
    // The unknown class and the repeated registration log four errors between them.
    CHECK(errors.lines.size() == 4);

    console.commands.RemoveThoseOfRun();
    const auto next = std::make_shared<Garden>();
    console.commands.RegisterCommands(next);
    console.Run("grow 1");
    // The command now works on the second garden, 2 + 1 = 3, although the first one still exists.
    CHECK(next->trees == 3);
}

TEST_CASE("a value without a setter can only be read") {
    Typed console;
    console.commands.AddValue("version", "", [] { return std::string("1.2"); });
    CHECK(console.Run("version"));
    CHECK(console.said == "version = 1.2");
    CHECK_FALSE(console.Run("version 3"));
    CHECK(console.said == "Property 'version' has no setter");
}

TEST_CASE("suggestions list prefix matches first, and arguments have suggestions of their own") {
    Commands commands;
    commands.Add<>("cls", "", [] {});
    commands.Add<>("lid", "", [] {});
    commands.Add<std::string>("open", "", [](const std::string&) {}).suggestions[0] = [] {
        return Texts{"WinBag", "WinShop"};
    };
    // "cls" was added first but only contains the letter, so "lid", which begins with it, comes
    // before it.
    CHECK(commands.Suggestions("L") == Texts{"lid", "cls"});
    CHECK(commands.Suggestions("open shop") == Texts{"WinShop"});
    CHECK(commands.Suggestions("").empty());
    CHECK(Commands::Complete("cl", "cls") == "cls");
    CHECK(Commands::Complete(" open rose b", "rose bush") == "open rose bush");
    // Only the last argument is replaced; the earlier ones are kept and separated by a comma and
    // one blank.
    CHECK(Commands::Complete("give 3,x, ro", "rose") == "give 3, x, rose");
}

TEST_CASE("the history returns entered lines, without repeated ones") {
    Console::History history;
    CHECK_FALSE(history.Step(-1));
    for (const char* line : {"a", "b", "b"}) history.Add(line);
    CHECK(*history.Step(-1) == "b");
    CHECK(*history.Step(-1) == "a");
    // At the oldest line a further step back stays there. The repeated "b" was stored once, so "a"
    // is reached with two steps.
    CHECK(*history.Step(-1) == "a");
    CHECK(*history.Step(1) == "b");
}
