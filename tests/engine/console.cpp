#include <doctest/doctest.h>
#include <fmt/format.h>

#include "engine/core/tuned.h"
#include "engine/ui/console/commands.h"

using namespace DeduzUrazod;
using Console::Commands, Console::Texts;

namespace {

Tuned jump{"test.jump", 0.5f, "how high a test jumps"};

struct Typed {
    Commands commands;
    std::string said;
    bool Run(const std::string& line) {
        said.clear();
        return commands.Run(line, [this](LogKind, const std::string& text) { said += text; });
    }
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

TEST_CASE("tuned numbers can be read and set in the console") {
    Typed console;
    CHECK(console.Run("test.jump"));
    CHECK(console.said == "test.jump = 0.5");
    CHECK(console.Run("test.jump 0.75"));
    CHECK(jump == 0.75f);
    CHECK_FALSE(console.Run("test.jump high"));
    CHECK(jump == 0.75f);
    console.commands.AddValue("version", "", [] { return std::string("1.2"); });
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
    CHECK(commands.Suggestions("L") == Texts{"lid", "cls"});
    CHECK(commands.Suggestions("open shop") == Texts{"WinShop"});
    CHECK(commands.Suggestions("").empty());
}

TEST_CASE("the history returns entered lines, without repeated ones") {
    Console::History history;
    CHECK_FALSE(history.Step(-1));
    for (const char* line : {"a", "b", "b"}) history.Add(line);
    CHECK(*history.Step(-1) == "b");
    CHECK(*history.Step(-1) == "a");
    CHECK(*history.Step(-1) == "a");
    CHECK(*history.Step(1) == "b");
}
