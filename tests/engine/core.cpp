// The framework's basics: paths, versions, numbers, texts, handlers and loggers.
#include <doctest/doctest.h>

#include <limits>
#include <set>
#include <sstream>

#include "engine/application/descriptions.h"
#include "engine/core/coroutine_starter.h"
#include "engine/core/handlers_holder.h"
#include "engine/core/parsing.h"
#include "engine/core/paths.h"
#include "engine/core/tavro_random.h"
#include "engine/core/text_utils.h"
#include "engine/core/utils.h"
#include "engine/extras/tools/chunked_memory_stream.h"
#include "engine/extras/tools/formuler.h"
#include "engine/logging/logger.h"
#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "platform/objects/object.h"
#include "platform/outside/environment.h"
#include "platform/types/json.h"
#include "platform/ui/camera.h"
#include "platform/ui/canvas.h"
#include "tests/local_server.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

TEST_CASE("paths are joined with single slashes") {
    using namespace Utils;
    CHECK(PathCombine({"a", "b"}) == "a/b");
    // Backslashes count as slashes, and one at the end of the last part is kept.
    CHECK(PathCombine({"a/", "b\\"}) == "a/b/");
    CHECK(PathCombine({"/a//b\\c", "d"}) == "/a/b/c/d");
    // A leading slash marks an absolute path, as in the line above, but a leading backslash is
    // dropped. Empty parts add no slash.
    CHECK(PathCombine({"\\a", "", "b"}) == "a/b");
    CHECK(PathCombine({"a", ""}) == "a");
    CHECK(PathCombine({"/", ""}) == "/");
    // The scheme is put in lower case and keeps its three slashes; elsewhere repeated slashes
    // become one.
    CHECK(PathCombine({"JAR:FILE:///x.apk!/assets", "f"}) == "jar:file:///x.apk!/assets/f");
    CHECK_THROWS_WITH(PathCombine({"a"}), "More than one parameter is required!");
    CHECK(GetCanonicalPath("/a/./b//../c") == "/a/c");
    CHECK(GetCanonicalPath("/a") == "/a");
    // The second ".." would lead above the root, which throws instead of stopping there.
    CHECK_THROWS(GetCanonicalPath("/a/../.."));
    // The second path is taken as a folder: one step up from "/a/x" leads to "/a", and the rest
    // follows from there.
    CHECK(MakeRelativePath("/a/b/c/d", "/a/x") == "../b/c/d");
    // The tail goes onto the folder's name, so the slash at the end has to go first.
    CHECK(AddTailToDirectoryPath("/data/res/", ".bak") == "/data/res.bak");
}

TEST_CASE("UriCombine keeps the slashes inside the first part") {
    const Logged logged;
    CHECK(Utils::UriCombine({"https://host/", "/prod/", "res"}) == "https://host/prod/res");
    // An empty first part is skipped together with the slash that would follow it. The three calls
    // log a single line between them.
    CHECK(Utils::UriCombine({"", "/x"}) == "x");
    CHECK(Utils::UriCombine({}) == "");
    CHECK(logged.lines == std::vector<std::string>{"One of uri is empty!"});
}

TEST_CASE("versions are compared part by part as numbers") {
    struct Case {
        const char *a, *b;
        int result;
    };
    // Parts are compared as numbers, so 10 is above 9, and absent ones count as 0. A result of 0
    // doesn't prove equality: an empty text and a number too large for an int give it as well.
    for (auto [a, b, result] : {Case{"1.2.10", "1.2.9", 1},
                                {"1.0", "1", 0},
                                {"1.0.0.1", "1", 1},
                                {"1.99", "2", -1},
                                {"1.a", "1.0", 0},
                                {"", "1", 0},
                                {"1.4.", "1.5", -1},
                                {"99999999999", "1", 0}}) {
        CAPTURE(a);
        CHECK(Utils::CompareVersions(a, b) == result);
    }
}

TEST_CASE("numbers, durations and colours are parsed from texts") {
    int whole;
    CHECK((Utils::Int32TryParseFast("007", whole) && whole == 7));
    // The fast parser accepts this number, which is one above the largest int, and wraps around to
    // the smallest. Callers that need a range check must make their own.
    CHECK((Utils::Int32TryParseFast("2147483648", whole) && whole == std::numeric_limits<int>::min()));
    CHECK_FALSE(Utils::Int32TryParseFast("+5", whole));
    float real;
    CHECK((Utils::FloatTryParseFast("-.5", real) && real == -0.5f));
    CHECK_FALSE(Utils::FloatTryParseFast("1.2.3", real));
    Vector2 point;
    CHECK((Utils::Vector2TryParse("1.5,-2", point) && point == Vector2(1.5f, -2)));
    // No blank is allowed after the comma.
    CHECK_FALSE(Utils::Vector2TryParse("1, 2", point));

    TimeSpan time;
    CHECK(Utils::TryParseIso8601Duration("P1Y2M3W4DT5H6M7S", time));
    // Years count as 365 days and months as 30: 365 + 2 * 30 + 3 * 7 + 4 = 450.
    CHECK(time == TimeSpan::Days(450) + TimeSpan::Seconds(5 * 3600 + 6 * 60 + 7));
    // Five digits are too many. The call still reports success, with a duration of zero.
    CHECK((Utils::TryParseIso8601Duration("P12345D", time) && time == TimeSpan{}));
    CHECK_FALSE(Utils::TryParseIso8601Duration("1D", time));
    CHECK(Utils::TimeSecondsToString(3599) == "59:59");
    // 90061 seconds are 25 hours, 1 minute and 1 second; hours go on past 24 and don't turn into
    // days.
    CHECK(Utils::TimeSecondsToString(90061) == "25:01:01");
    // A moment just before the epoch gives 0 and not -1.
    CHECK(Utils::UtcUnixTimeAsLong(DateTime::FromUnix(0) - TimeSpan{1}) == 0);

    // Eight digits begin with the alpha value, so this is opaque green. Six digits leave alpha at
    // 0 unless a "#" precedes them, which makes the colour opaque.
    CHECK(Utils::ColorFromHex("FF00FF00") == Color{0, 1, 0, 1});
    CHECK(Utils::ColorFromHex("00FF00").a == 0);
    CHECK(Utils::ColorFromHex("#FF0000") == Color{1, 0, 0, 1});
    std::optional<std::string> text;
    int ppu;
    CHECK((Utils::GetPpuValueFromFilePathName("icon@2x.png", false, text, ppu) && text == "@2x" && ppu == 2));
    // Without a number after the "@" there is no scale to return.
    CHECK_FALSE(Utils::GetPpuValueFromFilePathName("icon@", false, text, ppu));
    CHECK_FALSE(Utils::GetPpuValueFromFilePathName("icon", false, text, ppu));
}

TEST_CASE("scripts can join paths, parse numbers, convert points and choose at random") {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeLua, DescribeCore, DescribeTexts});
    // The conversions in the script depend on this size. The canvas is 768 by 1536 units on it, so
    // its corner (384, 768) lies at pixel (1080, 2160).
    TheScreen().SetPixels({1080, 2160});
    LuaState state("test");
    Object& canvas = Object::Make("canvas");
    Object& camera = Object::Make("camera");
    // Shifts the camera so that world and canvas coordinates differ. At size 100 the canvas's top
    // is 100 units up and its right edge 50 units to the right, which makes the corner (100 + 50,
    // 100).
    camera.SetWorldPosition({100, 0});
    state.Set("canvas", &canvas.Add<Canvas>());
    state.Set("camera", &camera.Add<Camera>());
    Object& frame = Object::Make("frame", &canvas);
    frame.SetSize({100, 50});
    // Scaled by 2, the frame of 100 by 50 covers 200 by 100 units around the centre, from (-100,
    // -50). Moving its pivot to the corner must change its position but not this area.
    frame.SetScale(2);
    state.Set("frame", &frame);
    // The helper "expect" compares results in order and stops at a nil, so the missing text of
    // "icon" has an assertion of its own. RandomShuffle counts from 0 and excludes its end: with 1
    // and 4 the Lua entries 2 to 4 change places, while "a" and "e" stay. As one shuffle may leave
    // the order as it was, a change is only required once in a hundred rounds.
    state.Run(R"(
        import("Game", "DeduzUrazod")
        import("Game", "Game")
        local function expect(wanted, ...)
            for i, value in ipairs({ ... }) do assert(value == wanted[i], tostring(value)) end
        end
        local function fails(message, ...) assert(select(2, pcall(...)):find(message, 1, true)) end
        expect({ "a/b/c/", "https://a/b/c" }, Utils.PathCombine("a", "b/", "/c/"), Utils.UriCombine("https://a/", "/b/", "c"))
        expect({ "x" }, Utils.UriCombine(nil, "/x"))
        expect({ "../b/c", "/data/res.bak" }, Utils.MakeRelativePath("/a/b/c", "/a/x"),
            Utils.AddTailToDirectoryPath("/data/res", ".bak"))
        expect({ true, 2, 1, -1 }, TextUtils.HasFilename("a/B.png", "b.PNG"), TextUtils.FindFirstNotOf("  ab", " "),
            TextUtils.FindLastNotOf("ab  ", " "), TextUtils.FindFirstNotOf("aa", "a"))
        expect({ "1 of 2.0", 0 }, TextUtils.FArgs("{0} of {1:F1}", { 1, 2 }), Utils.UtcUnixTime(Utils.UnixEpoch))
        expect({ true, "flower" }, TextUtils.RemoveEndIfMatch("flower.png", ".png"))
        expect({ false, "png" }, TextUtils.RemoveEndIfMatch("png", ".png"))
        expect({ true, false, "a, b", true }, TextUtils.EndsWithAny("a/", "\\/"), TextUtils.EndsWithAny("", "/"),
            TextUtils.Join(", ", { "a", "b" }), TextUtils.Contains({ "a", "b" }, "b"))
        expect({ true, "flower" }, TextUtils.RemoveEndIfMatch("flower.PNG", ".png", true))
        expect({ false, true }, TextUtils.Contains({ "a" }, "A"), TextUtils.Contains({ "a" }, "A", true))
        expect({ "Ab-", "-b-" }, TextUtils.Replace("Aba", "a", "-"), TextUtils.Replace("Aba", "a", "-", true))
        expect({ true, "@2x", 2 }, Utils.GetPpuValueFromFilePathName("icon@2x", false))
        assert(select(2, Utils.GetPpuValueFromFilePathName("icon", true)) == nil)
        expect({ true, 12 }, Utils.Int32TryParseFast("ab12cd", 2, 2))
        expect({ false, 0 }, Utils.Int32TryParseFast("ab12", 2, 5))
        expect({ -7, 0, 1.5 }, Utils.Int32ParseFast("-7"), Utils.Int32ParseFast("5", 1, 0), Utils.FloatParseFast("1.5"))
        fails("null or empty", Utils.Int32ParseFast, nil)
        fails("correct format", Utils.FloatParseFast, "1e3")
        fails("startIndex + length >", Utils.Int32ParseFast, "12", 1, 5)

        expect({ Vector2(0, 10), Vector2(-9, 0) }, Utils.RotatePoint(Vector2(10, 0), 90), Utils.RotatePoint(Vector2(10, 0), 180))
        expect({ Vector2(1080, 2160) }, Utils.CanvasToScreenPoint(Vector2(384, 768), canvas))
        expect({ Vector2(-384, -768) }, Utils.ScreenToCanvasPoint(Vector2(0, 0), canvas))
        camera.Size = 100
        expect({ Vector2(150, 100) }, Utils.CanvasToWorldPoint(Vector2(384, 768), canvas, camera))
        expect({ Vector2(384, 768) }, Utils.WorldToCanvasPoint(Vector2(150, 100), camera, canvas))
        local tools, whole = DeduzUrazodExtensions, canvas.Host
        expect({ Rect(-100, -50, 200, 100), Vector2(2, 6) }, tools.RectRelativeTo(frame, whole),
            tools.TransformTo(frame, whole)(Vector2(1, 3)))
        tools.SetPivot(frame, Vector2(0, 0))
        expect({ Rect(-100, -50, 200, 100), Vector2(-100, -50) }, tools.RectRelativeTo(frame, whole), frame.LocalPosition)
        expect({ -100, 0, 1 }, Utils.LinearToDb(0), Utils.LinearToDb(1), Utils.DbToLinear(0))

        expect({ 1, -1, -1 }, Utils.GetRandomElementIndex({ 0, 5, 0 }, -1), Utils.GetRandomElementIndex({ 0, 0 }, -1),
            Utils.GetRandomElementIndex({ 0 }, 10))
        local list = { "a", "b", "c", "d", "e" }
        local isChanged = false
        for i = 1, 100 do
            Utils.RandomShuffle(list, 1, 4)
            isChanged = isChanged or list[2] ~= "b"
            local middle = { list[2], list[3], list[4] }
            table.sort(middle)
            expect({ "a", "bcd", "e" }, list[1], table.concat(middle), list[5])
        end
        assert(isChanged)
        fails("exceeds the list", Utils.RandomShuffle, list, 0, 6)
    )",
              "utils");
    Destroy(canvas);
    Destroy(camera);
}

TEST_CASE("formulas can use the caller's variables, and can't hang") {
    // Returning no value is how a caller says that it doesn't know a name.
    auto variables = [](std::string_view name) { return name == "level" ? std::optional(7.0) : std::nullopt; };
    double value;
    // With level 7 this is 2 * 8 ^ 2 + 3 = 131, so the power is taken before the product.
    CHECK((Formuler::Evaluate("2 * (level + 1) ^ 2 + Max(1, 3)", value, variables) && value == 131));
    // Besides incomplete or unknown input, these try a system function, a result that isn't a
    // number, a loop without end and a text that doubles until memory runs out. Each must come
    // back with false.
    for (auto broken : {"2 +", "unknown * 2", "os.exit()", "'a'", "(function() while true do end end)()",
                        "(function() local s = 'x' while true do s = s .. s end end)()"}) {
        CAPTURE(broken);
        // Created anew for each formula, so the count of one line below applies to this formula
        // alone.
        const Logged logged;
        CHECK_FALSE(Formuler::Evaluate(broken, value, variables));
        REQUIRE(logged.lines.size() == 1);
        CHECK(logged.lines[0].ends_with(std::string(" in formula: ") + broken));
    }
}

TEST_CASE("texts are split, cut, indented and shuffled, and plurals follow the language") {
    using namespace TextUtils;
    struct Plural {
        int count;
        const char* language;
        int form;
    };
    // English has two forms, Russian three: 21 takes the first, 3 the second, and 11 and 13 the
    // last in spite of their final digits. A count of 0 gives -1 here, and an unknown language the
    // first form.
    for (auto [count, language, form] : {Plural{1, "en-US", 0},
                                         {2, "en-US", 1},
                                         {21, "ru-RU", 0},
                                         {11, "ru-RU", 2},
                                         {3, "ru-RU", 1},
                                         {13, "ru-RU", 2},
                                         {0, "en-US", -1},
                                         {5, "xx", 0}})
        CHECK(GetPluralIndex(count, language) == form);

    CHECK(HasExtension("A.PNG", ".png"));
    CHECK(ExtractFilename("a/b\\c.txt") == "c.txt");
    CHECK(ExtractDirectory("/b") == "");
    // Empty pieces are kept, also the one after the last comma.
    CHECK(SplitString("a,,b,", ',') == std::vector<std::string_view>{"a", "", "b", ""});
    // Matches are taken from the left and don't overlap, so the third letter remains.
    CHECK(Replace("aaa", "aa", "b") == "ba");
    // An empty text would be found at each position without any progress, so it is refused.
    CHECK_THROWS_AS(Replace("aaa", "", "b"), std::invalid_argument);

    std::string cut, indented;
    // The order matters: "<2>" is cut first and "<1>" only behind it. The earlier "<1>" therefore
    // stays in the result.
    std::string_view texts[] = {"<2>", "<1>"};
    AddWithCut(cut, "a<1>b<2>c<1>", texts);
    CHECK(cut == "a<1>bc");
    // The last argument spares the first line from being indented. Line ends are unified to a
    // carriage return and line feed, and the empty line disappears.
    AppendWithIndent(indented, "one\r\ntwo\n\nthree\n", 2, false);
    CHECK(indented == "one\r\n  two\r\n  three\r\n");

    std::set<std::string> orders;
    // Pieces of three characters change places, not single letters: the first three form one piece
    // and "d" the other. The accented letter takes two bytes in UTF-8, so counting bytes would
    // split it. A hundred tries make it practically certain that both orders occur.
    for (int i = 0; i < 100; ++i) orders.insert(Shuffle("ab\u00e9d", 3));
    CHECK(orders == std::set<std::string>{"ab\u00e9d", "dab\u00e9"});
    CHECK(ShuffleWords("--aa--b--", "--", true) == "aa--b");
}

TEST_CASE("a memory stream can be read, changed and truncated across its chunks") {
    // Chunks of 4 bytes spread the nine letters over three of them.
    ChunkedMemoryStream stream(4);
    stream.Write("abcdefghi");
    stream.Seek(3);
    // Overwrites the last byte of the first chunk and the first byte of the second.
    stream.Write("DE");
    std::array<char, 8> read{};
    // The position is now 5 of 9, so only four of the eight bytes asked for are there.
    CHECK(stream.Read(read) == 4);
    CHECK(std::string_view(read.data(), 4) == "fghi");
    // Cutting the stream also pulls the position back from 9 to 6. The "!" would otherwise leave a
    // gap.
    stream.SetLength(6);
    stream.Write("!");
    std::ostringstream copy;
    stream.WriteTo(copy);
    CHECK((stream.ToArray() == "abcDEf!" && copy.str() == stream.ToArray()));
    // The length is 7, and a position beyond the end is refused.
    CHECK_THROWS(stream.Seek(8));
}

TEST_CASE("handlers are found by name until the end of the run") {
    int sum = 0;
    auto& holder = HandlersHolder::Instance();
    CHECK_FALSE(holder.CallAction("timer", 3));
    const auto owner = Make<Owner>();
    // The handler is tied to the owner and vanishes when the owner is destroyed below.
    holder.AddHandler("timer", Action<int>(*owner, [&](int count) { sum += count; }));
    // A name that is taken keeps its handler; the newcomer is ignored and fails the test if it is
    // ever called.
    holder.AddHandler("timer", Action<int>([](int) { FAIL("the first handler stays"); }));
    CHECK(holder.CallAction("timer", 3));
    CHECK(sum == 3);
    // Arguments have to match the handler's own. A mismatch throws instead of returning false,
    // which is kept for unknown names.
    CHECK_THROWS_AS(holder.CallAction("timer"), std::bad_variant_access);
    holder.AddHandler("none", Action<>([&] { sum += 10; }));
    holder.AddHandler("two", Action<int, int>([&](int a, int b) { sum += a * b; }));
    DescribeTypes({DescribeBase, DescribeLua, DescribeCore});
    // Arguments that the script's handler doesn't receive are nil and count as 1 there, so its sum
    // is 1 + 3 + 3 * 4 = 16.
    LuaState("handlers")
        .Run(
            "import('Game', 'DeduzUrazod') local all = HandlersHolder.Instance "
            "assert(all:CallAction('none') and all:CallAction('timer', 1) and all:CallAction('two', 2, 3)) "
            "local sum = 0 all:AddHandler('script', function(a, b) sum = sum + (a or 1) * (b or 1) end) "
            "all:CallAction('script') all:CallAction('script', 3) all:CallAction('script', 3, 4) assert(sum == 16)",
            "main");
    // The C++ handlers have added 3 before the script and 10 + 1 + 2 * 3 from it.
    CHECK(sum == 20);
    Destroy(*owner);
    CHECK_FALSE(holder.CallAction("timer", 3));
    // The destroyed owner's handler no longer occupies the name.
    holder.AddHandler("timer", Action<int>([](int) {}));
    CHECK(holder.CallAction("timer", 3));
    HandlersHolder::DestroyObject();
    // Asks for the instance again, because the reference from above is invalid once the object is
    // destroyed.
    CHECK_FALSE(HandlersHolder::Instance().CallAction("timer", 3));
}

TEST_CASE("a logger's level filters messages") {
    const Logged logged;
    VortaLog log = LogManager::GetLogger("Board");
    log.Info("{} of {}", 3, 5);
    // The level in a call is the lowest kind of message that passes, so a warning is held back at
    // the level of errors, and Mute stops errors too.
    log.Warning(LogLevel::Error, "quiet");
    log.Error(LogLevel::Mute, "silent");
    log.Error(LogLevel::Error, "loud");
    // A level given to the logger itself goes before that of the call, so this message passes in
    // spite of Mute. Without a name there is no prefix.
    LogManager::GetLogger("", LogLevel::Info).Info(LogLevel::Mute, "forced");
    LogManager::GetLogger("Muted", LogLevel::Mute).Error("never");
    int written = 0;
    // The text is only built for messages that pass. The second call below is filtered, so the
    // count stays at 1, and a text written this way gets no prefix.
    const auto write = [&](std::string& text) { text += std::to_string(++written); };
    log.Info(LogLevel::Info, write);
    log.Warning(LogLevel::Error, write);
    LogManager::GetLogger<HandlersHolder>().Info("named");
    // A null text must not end the program; the log shows the unfilled pattern and the reason.
    log.Error("no {}", static_cast<const char*>(nullptr));
    CHECK(logged.lines == std::vector<std::string>{"Board: 3 of 5", "Board: loud", "forced", "1",
                                                   "HandlersHolder: named", "Board: no {} (string pointer is null)"});
}

TEST_CASE("the call stack of an error begins outside the logger") {
    std::string stack;
    const int id = AddLogListener([&](const LogMessage& message) { stack = message.stack.ToText(); });
    LogManager::GetLogger("Board").Error("here");
    CHECK_FALSE(stack.empty());
    // The first frames belong to the logger itself and would hide the place that reported the
    // error.
    CHECK_FALSE(stack.contains("VortaLog::Send"));
    try {
        throw std::runtime_error("there");
    } catch (const std::exception&) {
        // Has to be called inside the catch block, the only place where there is a current
        // exception.
        LogCurrentException("Board");
    }
    // The listener writes to a local variable, so it must not outlive the test.
    RemoveLogListener(id);
    CHECK_FALSE(stack.contains("LogCurrentException"));
}

TEST_CASE("scripts can log under a name, and filter messages by level") {
    DescribeTypes({DescribeBase, DescribeLua, DescribeObjects, DescribeUi, DescribeTexts, DescribeLogging});
    const Logged logged;
    LuaState state("loggers");
    state.Set("rose", &Object::Make("rose"));
    // Only four of the seven messages appear: "silent", "white" and "quiet" fall below the level
    // given with them or with their logger. A nil argument becomes an empty text, and a key is
    // written with its table in front.
    state.Run(R"(
        import("Game", "DeduzUrazod")
        local log = LogManager.GetLogger("Hints")
        log:Info("ready")
        log:WarningFormat("{0} of {1:F1}", 3, 5)
        log:ErrorFormat("{0}", "silent", LogLevel.Mute)
        log:InfoFormat("{0} belongs to {1}", LocaleKey("rose", "items"), nil)
        log:Info("red", rose)
        log:Info("white", rose, LogLevel.Warning)
        LogManager.GetLogger(nil, LogLevel.Error):Warning("quiet"))",
              "main");
    CHECK(logged.lines ==
          std::vector<std::string>{"Hints: ready", "Hints: 3 of 5.0", "Hints: items:rose belongs to ", "Hints: red"});
}

TEST_CASE("a stored random generator continues with the same numbers") {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeCore});
    TavroRandom first(0);
    // Pins the sequence of a seed. Another way of computing it would change all results that are
    // derived from stored seeds.
    CHECK(first.IntValue() == 1559595546);
    CHECK(first.IntValue() == 1755192844);
    // The sign of a seed is ignored. The smallest int has no positive counterpart and is treated
    // as the largest.
    CHECK(TavroRandom(5).IntValue() == TavroRandom(-5).IntValue());
    CHECK(TavroRandom(std::numeric_limits<int>::min()).IntValue() ==
          TavroRandom(std::numeric_limits<int>::max()).IntValue());
    TavroRandom great(1081090378);
    for (int i = 0; i < 10; ++i) CHECK(great.Value() >= 0);
    // Takes more numbers than the generator's table has entries, so the stored state is one from
    // the middle of its use and not a fresh one.
    for (int i = 0; i < 70; ++i) first.IntValue();
    auto second = FromJson<TavroRandom>(ToJson(first));
    for (int i = 0; i < 70; ++i) CHECK(first.IntValue() == second.IntValue());

    std::array<uint8_t, 3> bytes{};
    second.FillArray(bytes);
    // Each byte uses up one number and keeps its lowest eight bits. The first generator draws
    // along, which keeps both in step.
    for (const uint8_t byte : bytes) CHECK(byte == first.IntValue() % 256);

    // An empty range returns its lower bound, while a reversed one throws.
    CHECK(first.Range(3, 3) == 3);
    CHECK_THROWS(first.Range(3, 2));
    int low = 0, high = 0;
    for (int i = 0; i < 1000; ++i) {
        const int near = first.Range(-2, 3);
        CHECK((near >= -2 && near < 3));
        // This range is wider than an int can express, so the difference of its bounds would
        // overflow. About 500 results on each side are expected, and fewer than 400 are far
        // outside chance.
        if (first.Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()) < 0)
            ++low;
        else
            ++high;
    }
    CHECK(low > 400);
    CHECK(high > 400);

    // Simulates a damaged save: both indices are negative, and with bytes of 200 all 56 numbers of
    // the table are negative as well. Results must still stay inside the requested range.
    Json damaged = Json::Parse(ToJson(first));
    damaged.Set("i1", -100);
    damaged.Set("i2", -7);
    damaged.Set("arr", Json::Parse(ToJson(std::vector<uint8_t>(56 * 4, 200))));
    auto odd = FromJson<TavroRandom>(damaged.ToText());
    for (int i = 0; i < 100; ++i) CHECK((odd.Range(0, 3) >= 0));
}

TEST_CASE("calls can be delayed, and the network check reports its result by callback") {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeCore});
    Object& object = Object::Make("starter");
    object.Add<CoroutineStarter>();
    int calls = 0;
    Utils::InvokeWithDelay(0.5f, [&] { ++calls; });
    // An empty function is accepted and does nothing when its time comes.
    Utils::InvokeWithDelay(0.5f, {});
    RunFrame(0.4);
    CHECK(calls == 0);
    RunFrame(0.2);
    // Runs well past the delay once more to show that the call isn't repeated.
    RunFrame(1);
    CHECK(calls == 1);

    // The first host answers correctly, then only the second, then neither.
    const std::string blank = "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n", login = "HTTP/1.1 200 OK\r\n\r\nlog in";
    const std::pair<std::string, std::string> answers[] = {
        {blank, login}, {login, "HTTP/1.1 204 No Content\r\n\r\n"}, {login, login}};
    std::string results;
    for (const auto& [one, two] : answers) {
        // Both servers live until the loop below has its result, and new ones with other addresses
        // serve the next round.
        LocalServer first({one}), second({two});
        TheEnvironment().hosts = {{"probe1", first.url}, {"probe2", second.url}};
        const size_t before = results.size();
        // Adds to the text in either case, so its growth shows that the callback has run.
        Utils::CheckInternetReachabilityAsync([&](bool isReached) { results += isReached ? "yes " : "no "; });
        while (results.size() == before) {
            RunFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    TheEnvironment().hosts = {};
    // Without hosts to ask, the answer is yes and comes within the call, as no frame runs before
    // the check.
    Utils::CheckInternetReachabilityAsync([&](bool isReached) { results += isReached ? "yes " : "no "; });
    CHECK(results == "yes yes no yes ");
    Destroy(object);
}
