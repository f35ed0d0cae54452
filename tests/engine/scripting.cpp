/*
 * Runs Lua scripts from an archive in memory through LuaScriptHelper and checks their results,
 * their conversion to C++ types and the logged errors. The fixture describes the types, then
 * registers the file system in the container, where the helpers find their scripts. Many tests
 * compare the complete log, so the order of failing calls matters, and a call that logs one more
 * line breaks them.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/core/container.h"
#include "engine/core/run_end.h"
#include "engine/scripting/lua_script_helper.h"
#include "platform/base/frame.h"
#include "platform/base/math.h"
#include "platform/types/describe.h"
#include "platform/zip/zip_pack.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

namespace {

// Gold equals 2, so a test can tell the enum value from the plain number 2 returned by the same
// script.
enum class Currency { Gold = 2 };

struct Scene : Owner {
    int Board() const { return 7; }
    int rootCanvas = 5;
    int hidden = 6;
    static void Describe() {
        Class<Scene> c("Test.Scene");
        c.method("Board", &Scene::Board);
        // Readable just by a script whose own object is this scene, while Board is open to other
        // scripts too.
        c.field("rootCanvas", &Scene::rootCanvas).onlyThis();
    }
};
void Describe() {
    Scene::Describe();
    Enumeration<Currency> currency("Test.Currency");
    currency.value("Gold", Currency::Gold);
}

struct Fixture : Logged {
    Fixture() {
        DescribeTypes({DescribeBase, DescribeLua, DescribeScripting, Describe});
        // Keys are paths from the archive's root. The scripts include each other by relative,
        // absolute and parent paths, and application.lua starts with a UTF-8 byte order mark,
        // which has to be skipped before Lua parses the text.
        SetFiles(std::make_shared<ScriptsInMemory>(ScriptsInMemory{
            {"application.lua",
             "\xEF\xBB\xBF"
             "import('Game', 'Test') function extern_Five() return 5 end"},
            {"ui/main_screen.lua", "order = '' dofile('tools.lua') dofile('/common/x.lua') dofile('../common/x.lua')"},
            {"ui/tools.lua", "order = order .. 't' dofile('sub/y.lua')"},
            {"ui/sub/y.lua", "order = order .. 'y' dofile('z.lua')"},
            {"ui/sub/z.lua", "order = order .. 'z'"},
            {"common/x.lua", "order = order .. 'x'"},
            {"broken.lua", "dofile('ui/wrong.lua')"},
            {"ui/wrong.lua", "local = 5"},
            {"endless.lua", "import('Game', 'DeduzUrazod') LuaScriptHelper('endless.lua')"},
            {"modules/a.b.lua", "return table.concat({...}, '+')"},
            {"modules/bad.lua", "return return"},
        }));
    }
    ~Fixture() { EndRun(); }
    // Disposes the container first, so that a test can replace the archive that the constructor
    // registered. Helpers made afterwards read from the new one.
    void SetFiles(std::shared_ptr<IScriptsArchive> archive) {
        Container::Dispose();
        Container::Register<ILuaFileSystem>(std::make_shared<ZipLuaScriptsFileSystem>(std::move(archive)));
    }
    // Returns an empty text when nothing was logged, so a failed check doesn't read past the list.
    std::string Last() const { return lines.empty() ? "" : lines.back(); }
};

}  // namespace

TEST_CASE_FIXTURE(Fixture, "a script is loaded with its includes, flags and modules") {
    LuaScriptHelper screen("ui/main_screen.lua");
    REQUIRE(screen.LuaObject);
    // Paths are relative to the including file: ui/tools.lua adds "t", ui/sub/y.lua adds "y" and
    // its neighbour z.lua adds "z". A leading slash starts at the root and ".." goes up one
    // folder, so both of the last includes reach common/x.lua and add "xx".
    CHECK(screen.LuaObject->Get("order").To<std::string>() == "tyzxx");
    CHECK(screen.LuaObject->Get("ANDROID").To<bool>());
    CHECK(!screen.LuaObject->Get("IOS").To<bool>());
    // The helper was made without an owner, so the script has no "this".
    CHECK(screen.LuaObject->Get("this").IsNothing());

    LuaScriptHelper modules;
    // The dot in a module's name stays part of the file name: "a.b" is modules/a.b.lua. The module
    // gets its name twice as arguments and joins them to "a.b+a.b"; D2 pads 5 to "05".
    CHECK(modules.DoScript("result = require 'a.b' .. StringFormat(' {0:D2} {1}', 5, 'x')", "modules"));
    CHECK(modules.LuaObject->Get("result").To<std::string>() == "a.b+a.b 05 x");
    // 90061 seconds are 86400 + 3600 + 60 + 1: one day, one hour, one minute and one second. Lua
    // turns each doubled backslash into a single one, which makes the next character of the format
    // literal.
    CHECK(modules.DoScript(R"(import('Game', 'System')
                           result = StringFormat('{0} {0:d\\d\\ hh\\:mm}', TimeSpan.FromSeconds(90061)))",
                           "duration"));
    CHECK(modules.LuaObject->Get("result").To<std::string>() == "1.01:01:01 1d 01:01");
    // The error has to pass from the module through require and the coroutine to DoScript, and the
    // line still names the module.
    CHECK(!modules.DoScript("coroutine.wrap(function() require 'bad' end)()", "modules"));
    CHECK(lines[0].starts_with("bad:1:"));

    screen.LuaObject->Set("later", Value());
    // The path is taken from the root although the helper's own script is in ui. The file has run
    // twice before, and reloadfile runs it again: order goes from empty to "x".
    CHECK(screen.DoScript("function again() reloadfile('common/x.lua') end order = ''", "text"));
    CHECK(screen.CallFunction("again"));
    CHECK(screen.LuaObject->Get("order").To<std::string>() == "x");
}

TEST_CASE_FIXTURE(Fixture, "a script that can't be loaded logs one error and leaves no state") {
    const std::pair<const char*, const char*> cases[] = {
        {"missing.lua", "[missing.lua] File 'missing.lua' doesn't exists!"},
        {"broken.lua", "[broken.lua] wrong:1: <name> expected near '='"},
    };
    for (const auto& [path, line] : cases) {
        LuaScriptHelper script(path);
        CHECK(!script.LuaObject);
        CHECK_MESSAGE(Last().starts_with(line), Last());
        CHECK(!script.CallFunction("anything"));
    }
    // One line for each of the two paths: calling a function on a helper without a state fails
    // silently.
    CHECK(lines.size() == 2);
}

TEST_CASE_FIXTURE(Fixture, "results of script functions are converted to the caller's type") {
    LuaScriptHelper script;
    // f returns the list's entry at i, counted from 1. The list has seven entries, so index 9
    // gives nil.
    REQUIRE(script.DoScript(
        "import('Game', 'Test') import('Game', 'Game') function f(i) return ({2.5, 3.5, '5', 1 << 40, "
        "Currency.Gold, 2, Color(1, 0, 0, 1)})[i] end function none() end function all() return 1, 'a' end",
        "text"));
    int number = 9;
    // Halves go to the nearest even number: 2.5 becomes 2 and 3.5 becomes 4.
    CHECK((script.CallFunction("f", Into(number), 1) && number == 2));
    CHECK((script.CallFunction("f", Into(number), 2) && number == 4));
    // A text isn't parsed, even if it holds digits. The failed conversion also resets the target,
    // so the 4 from the previous call doesn't survive.
    CHECK(!script.CallFunction("f", Into(number), 3));
    CHECK(Last() == "[] Lua function 'f': couldn't cast type 'System.String' to 'System.Int32'");
    CHECK(number == 0);
    // 1 << 40 doesn't fit in 32 bits, and is refused instead of being cut off.
    CHECK(!script.CallFunction("f", Into(number), 4));
    Currency currency{};
    CHECK((script.CallFunction("f", Into(currency), 5) && currency == Currency::Gold));
    CHECK(!script.CallFunction("f", Into(currency), 6));  // a plain number is refused
    std::optional<Currency> maybe = Currency::Gold;
    // nil is a valid result for an optional and empties it; for a string, further down, it gives
    // an empty text.
    CHECK((script.CallFunction("f", Into(maybe), 9) && !maybe));
    Color color;
    CHECK((script.CallFunction("f", Into(color), 7) && color == Color{1, 0, 0, 1}));
    CHECK((!script.CallFunction("f", Into(color), 1) && color == Color{0, 0, 0, 0}));
    std::string text = "x";
    CHECK((script.CallFunction("f", Into(text), 9) && text.empty()));
    // Returning nothing is an error, unlike returning nil.
    CHECK(!script.CallFunction("none", Into(text)));
    CHECK(Last() == "[] Lua function 'none' doesn't return any value!");
    std::vector<Value> all;
    // A vector of Value takes all results of the call, where the other targets take one.
    CHECK((script.CallFunction("all", Into(all)) && all.size() == 2));
}

TEST_CASE_FIXTURE(Fixture, "a missing hook is no error and stays missing, a failing one logs one error") {
    LuaScriptHelper script("application.lua");
    int result = 0;
    CHECK((script.CallCachedFunction("extern_Five", Into(result)) && result == 5));
    CHECK(!script.CallCachedFunction("extern_OnInit"));
    // Defined behind the helper's back, directly in the Lua state, so the remembered miss stays
    // and the cached call still finds nothing.
    script.LuaObject->Run("function extern_OnInit() nothing.x = 1 end", "late");
    CHECK(!script.CallCachedFunction("extern_OnInit"));
    CHECK(lines.empty());
    // The uncached call searches again, finds the late function and logs its failure.
    CHECK(!script.CallFunction("extern_OnInit"));
    CHECK(lines ==
          std::vector<std::string>{"[application.lua] late:1: attempt to index a nil value (global 'nothing')"});
    // Loading through DoScript makes the helper forget the functions it found, otherwise the next
    // call would still return 5.
    REQUIRE(script.DoScript("function extern_Five() return 6 end", "another"));
    CHECK((script.CallCachedFunction("extern_Five", Into(result)) && result == 6));
    script.Dispose();
    // A second Dispose has no effect, and later calls return false.
    script.Dispose();
    CHECK(!script.CallCachedFunction("extern_Five", Into(result)));
}

TEST_CASE_FIXTURE(Fixture, "only an object's own script can access its inner members") {
    Scene scene, other;
    LuaScriptHelper script;
    REQUIRE(script.DoScript("function get(o) return o.rootCanvas + o:Board() end", "text", &scene));
    int sum = 0;
    // 5 from rootCanvas plus 7 from Board. The scene passed to DoScript is the script's own
    // object; the other one has the same type, but its rootCanvas is refused.
    CHECK((script.CallFunction("get", Into(sum), &scene) && sum == 12));
    CHECK(!script.CallFunction("get", Into(sum), &other));
}

TEST_CASE_FIXTURE(Fixture, "a script can run another one, and call it with any number of arguments") {
    LuaScriptHelper script;
    // In Lua, CallFunction returns a success flag, then the function's results. count shows that a
    // nil between arguments is kept: 1, nil, "x" arrive as three. A failed assert would make
    // DoScript return false.
    CHECK(script.DoScript(R"(
        import("Game", "DeduzUrazod")
        local other = LuaScriptHelper("application.lua", nil)
        assert(other:IsFunction("extern_Five"))
        assert(other:DoScript("total = 5 function count(...) return select('#', ...), ... end", "other"))
        assert(other.LuaObject["total"] == 5 and other.LuaObject["none"] == nil)
        other.LuaObject["total"] = "six"
        assert(other.LuaObject["total"] == "six")
        local isDone, count, first, second, third = other:CallFunction("count", 1, nil, "x")
        assert(isDone and count == 3 and first == 1 and second == nil and third == "x")
        isDone, count = other:CallFunction("count")
        assert(isDone and count == 0 and not other:CallFunction("missing"))
        other:Dispose()
        assert(other.LuaObject == nil and not other:CallFunction("count"))
    )",
                          "text"));
    // Neither the missing function nor the call after Dispose logs anything.
    CHECK(lines.empty());
}

TEST_CASE_FIXTURE(Fixture, "scripts that create further ones without end stop with an error") {
    LuaScriptHelper script("endless.lua");
    // The script creates a helper for itself at each level. Just the level that hits the limit
    // logs, and the outer ones add nothing.
    CHECK(lines == std::vector<std::string>{"[endless.lua] script 'endless.lua': calls are nested too deeply"});
    lines.clear();
    // Here the nesting comes from calls: start gets its own source, loads it into a new helper and
    // calls start there.
    REQUIRE(script.DoScript(R"(
        text = [[import('Game', 'DeduzUrazod')
            function start(text)
                local next = LuaScriptHelper()
                next:DoScript(text, 'next')
                next:CallFunction('start', text)
            end]]
        load(text)())",
                            "first"));
    // The outermost call succeeds, since the error is logged at the innermost helper and not
    // passed up. That helper has no path, hence the empty names in the line.
    CHECK(script.CallFunction("start", script.LuaObject->Get("text").To<std::string>()));
    CHECK(lines == std::vector<std::string>{"[] script '': calls are nested too deeply"});
}

TEST_CASE_FIXTURE(Fixture, "values in Lua tables can be read by key") {
    LuaScriptHelper script;
    REQUIRE(script.DoScript("t = {a = 3.0, b = 'x'}", "text"));
    auto table = script.LuaObject->Get("t").To<std::shared_ptr<LuaTable>>();
    int64_t number = 0;
    // 3.0 is a Lua float, but has no fraction and so converts to an integer.
    CHECK((LuaScriptHelper::TryGetTableValue(*table, "a", number, true) && number == 3));
    // Without the last argument a missing key is silent; with it, the same lookup below logs a
    // line.
    CHECK(!LuaScriptHelper::TryGetTableValue(*table, "c", number));
    CHECK(lines.empty());
    CHECK(!LuaScriptHelper::TryGetTableValue(*table, "c", number, true));
    CHECK(!LuaScriptHelper::TryGetTableValue(*table, "b", number, true));
    CHECK(lines == std::vector<std::string>{"LuaTable: Key 'c' not found!",
                                            "LuaTable: Couldn't convert 'System.String' to 'System.Int64'! Key: 'b'"});
}

TEST_CASE_FIXTURE(Fixture, "script paths can't leave the archive") {
    const ILuaFileSystem& files = *Container::Get<ILuaFileSystem>();
    // Three spellings of one file: backslashes, doubled slashes and capitals are evened out, and
    // ".." at the root stays at the root.
    for (const char* path : {"ui\\main_screen.lua", "/ui/../ui/main_screen.lua", "../UI//Main_Screen.lua"})
        CHECK(files.FileExists(path));
    CHECK(files.DirectoryExists("UI/sub"));
    // Subfolders are returned with their path from the root, while GetDirectoryName gives just the
    // last part of a path.
    CHECK(files.GetDirectories("ui") == std::vector<std::string>{"ui/sub"});
    CHECK(files.GetDirectories("").empty());
    CHECK(files.GetDirectoryName("chapters/c1") == "c1");
    CHECK(!files.ReadFileToString("nothing"));
}

TEST_CASE_FIXTURE(Fixture, "scripts can be read from a zip archive") {
    ZipWriter writer;
    // Stored with a capital and opened below in lower case: names in a zip are matched regardless
    // of case, too.
    writer.AddBuffer("ui/Screen.lua", "five = 5");
    SetFiles(
        std::make_shared<ScriptsInZip>(ZipPack::OpenFromMemory("scripts", writer.FinalizeArchiveInMemory().value())));
    CHECK(Container::Get<ILuaFileSystem>()->DirectoryExists("UI"));
    CHECK(!Container::Get<ILuaFileSystem>()->FileExists("ui"));
    LuaScriptHelper script("ui/screen.lua");
    REQUIRE(script.LuaObject);
    CHECK(script.LuaObject->Get("five").To<int>() == 5);
}

TEST_CASE_FIXTURE(Fixture, "timers of a script helper outlive a single script") {
    LuaScriptHelper script;
    // The second argument of timer_start is logged as an error but doesn't stop the script, so the
    // following line still runs.
    REQUIRE(
        script.DoScript("timer_start('a') timer_stop('a') timer_start('b', 1)\n"
                        "timer_reset('a') first = timer_elapsed('a') printw('x', 1)",
                        "text"));
    CHECK(script.LuaObject->Get("first").To<int>() == 0);
    // Timer a was started by the previous script and is still known here. Once removed, asking for
    // it gives nil and logs a line.
    CHECK(script.DoScript("first = timer_remove('a') second = timer_elapsed('a')", "next"));
    CHECK(script.LuaObject->Get("first").To<int>() == 0);
    CHECK(script.LuaObject->Get("second").IsNothing());
    CHECK(lines == std::vector<std::string>{"text:1: expected one argument", "x\t1", "next:1: timer a not found"});
}

TEST_CASE_FIXTURE(Fixture, "a script may destroy its own helper") {
    auto script = std::make_unique<LuaScriptHelper>();
    REQUIRE(script->DoScript("function inner() close() return 1 end function extern_OnUpdate() return outer() end",
                             "text"));
    // The calls nest as extern_OnUpdate, outer, inner, close. close destroys the helper while the
    // three others are still running, and inner's 1 must still reach its caller.
    script->LuaObject->SetVariadic("outer", [&](std::span<const Value>) {
        int result = 0;
        CHECK((script->CallCachedFunction("inner", Into(result)) && result == 1));
        return std::vector<Value>{Value("no number")};
    });
    script->LuaObject->SetVariadic("close", [&](std::span<const Value>) {
        script.reset();
        return std::vector<Value>();
    });
    int result = 5;
    // Taken beforehand, as the unique_ptr is empty by the time the call returns.
    LuaScriptHelper* raw = script.get();
    // Fails because outer returns a text where an int is wanted; the target is still reset to 0.
    CHECK(!raw->CallCachedFunction("extern_OnUpdate", Into(result)));
    CHECK(result == 0);
    CHECK(lines.empty());  // the helper is gone, so nothing is logged
}

TEST_CASE_FIXTURE(Fixture, "array wrappers for scripts are zero-based, and can be read-only") {
    LuaScriptHelper script;
    REQUIRE(
        script.DoScript("import('Game', 'DeduzUrazod') local a = LuaArrayWrapper2D({{1}, {2, 3}, {4, 5, 6}}, true)\n"
                        "a:GetLine(2):Set(0, 9) a:Set(0, 0, 9) sum = a.Length + a:Get(2, 0)\n"
                        "local b = LuaArrayWrapper1D({1, 2}, false) b:Set(1, 5) sum = sum + b:Get(1)",
                        "text"));
    CHECK(script.LuaObject->Get("sum").To<int>() == 12);
    CHECK(lines == std::vector<std::string>{"LuaArrayWrapper1D: Attempt to write to the readonly array!",
                                            "LuaArrayWrapper2D: Attempt to write to the readonly array!"});
    // A read out of range stops the script, while a refused write just logs.
    CHECK(!script.DoScript("import('Game', 'DeduzUrazod') LuaArrayWrapper1D({}, false):Get(0)", "text"));
    CHECK(Last().ends_with("index 0 is out of range for an array of 0"));
}

TEST_CASE_FIXTURE(Fixture, "scripts can animate values") {
    auto scene = Make<Scene>();
    LuaScriptHelper script;
    REQUIRE(script.DoScript(
        "import('Game', 'DeduzUrazod') import('Game', 'Game') values = {} last = Vector2(0, 0)\n"
        "tween = LuaTween.valueFloat(this, function(v) values[#values + 1] = v end, 0, 1, 0.5)\n"
        "tween.OnComplete = function() isDone = true end\n"
        "LuaTween.valueFloat(this, function(v) late = late or v end, 0, 1, 0.3, Ease.inQuad, 0.2)\n"
        "other = LuaTween.valueVector2(this, function(v) last = v other:Cancel() end, Vector2(0, 0), Vector2(8, 8), 4)",
        "text", scene));
    // Six frames of 0.1 exceed the 0.5 seconds of the first tween, so its last value has to be
    // exactly 1.
    for (int i = 0; i < 6; ++i) RunFrame(0.1);
    auto values = script.LuaObject->Get("values").To<std::shared_ptr<LuaTable>>()->GetData();
    REQUIRE(values.size() >= 5);
    for (size_t i = 1; i < values.size(); ++i) CHECK(values[i].second.To<float>() > values[i - 1].second.To<float>());
    CHECK(values.back().second.To<float>() == 1);
    script.LuaObject->Run("running = tween.IsRunning or other.IsRunning", "text");
    CHECK(!script.LuaObject->Get("running").To<bool>());
    // The tween cancels itself in its first callback. At an even speed of 8 in 4 seconds it would
    // otherwise be past 1 after 0.6 seconds.
    CHECK(script.LuaObject->Get("last").To<Vector2>().x < 1);
    CHECK(script.LuaObject->Get("isDone").To<bool>());
    // late keeps the first value after the delay. With inQuad, a third of the way gives 1/9, about
    // 0.11, where linear progress would give 0.33.
    CHECK(script.LuaObject->Get("late").To<float>() < 0.2f);  // eased: less than linear progress

    // After its script was disposed, a tween logs errors until its owner is destroyed, too.
    script.LuaObject->Run("LuaTween.valueFloat(this, print, 0, 1, 9)", "text");
    script.Dispose();
    lines.clear();
    RunFrame(0.1);
    CHECK(lines == std::vector<std::string>{"LuaDelegate: Can't call lua function, invalid lua."});
    scene.reset();
    RunFrame(0.1);
    CHECK(lines.size() == 1);
}
