/*
 * Checks text formatting, dates, the configurable clock and device, random numbers and the reading
 * of memory figures. Most cases pass literal input and compare exact results. The environment
 * cases load a settings file or change the TZ variable, which belongs to the whole process, so
 * they remove it again at their end.
 */
#include "platform/outside/environment.h"

#include <doctest/doctest.h>
#include <unistd.h>

#include <fstream>
#include <limits>
#include <tuple>

#include "platform/base/format.h"
#include "platform/outside/memory_info.h"
#include "tests/temporary_folder.h"

using namespace pond;

TEST_CASE("composite formats") {
    struct Case {
        std::string result, expected;
    };
    // Double braces stand for one brace. In the case with F and F0 the results 2.35 and 2 are
    // joined to 2.352. A negative number that rounds to zero loses its sign, and the smallest
    // int64_t must work although its absolute value doesn't fit the type.
    const Case cases[] = {
        {Format("{0} and {1}", 1, "two"), "1 and two"},
        {Format("{1:D2}:{0:D3}", -7, 5), "05:-007"},
        {Format("{{{0}}}", true), "{True}"},
        {Format("{0,5}|{0,-5}|", 12), "   12|12   |"},
        {Format("{0:F}{0:F0}", 2.345), "2.352"},
        {Format("{0:F2}", -0.001), "0.00"},
        {Format("{0:N0}", 1234567), "1,234,567"},
        {Format("{0:N0}", std::numeric_limits<int64_t>::min()), "-9,223,372,036,854,775,808"},
        {Format("{0:N0}", std::numeric_limits<int64_t>::max()), "9,223,372,036,854,775,807"},
        {Format("{0:0.#####} {1:0.#####} {2:00.0}", 1.5, 2.0, 3.25), "1.5 2 03.2"},
        {Format("{0} {1} {2}", 0.1f, 1e20, 100.0), "0.1 1E+20 100"},
        {Format("{0:yyyy-MM-dd HH:mm:ss}", DateTime::Of(2024, 2, 29, 7, 8, 9)), "2024-02-29 07:08:09"},
        {Format("{0:X4}", 255), "00FF"},
    };
    for (auto& [result, expected] : cases) CHECK(result == expected);
    // With a single argument {1} is out of range. The others have an unclosed or stray brace, a
    // name instead of an index, an unknown format or an empty width.
    for (const char* broken : {"{", "}", "{0", "{1}", "{x}", "{0:Q}", "{0,}"})
        CHECK_THROWS_AS(static_cast<void>(Format(broken, 1)), FormatError);
}

TEST_CASE("times are parsed, split and formatted") {
    DateTime time;
    REQUIRE(DateTime::TryParse("2024-01-31T02:45:00Z", time));
    CHECK(time.UnixSeconds() == 1706669100);
    CHECK(time.ToText("dd.MM.yy H:mm") == "31.01.24 2:45");
    CHECK(time.Split().dayOfWeek == 3);
    CHECK(DateTime::Of(1, 1, 1).ticks == 0);
    // Impossible days and hours are rejected instead of being carried over, and so is an offset
    // other than Z.
    for (const char* wrong : {"67560-01-31", "", "2024", "2024-02-30", "2024-01-01T25:00", "2024-01-01T10:00:00+02:00"})
        CHECK_FALSE(DateTime::TryParse(wrong, time));
}

TEST_CASE("a damaged time stays far in the past or future when it is compared with now") {
    const DateTime now = DateTime::Of(2024, 1, 31), past{INT64_MIN}, future{INT64_MAX};
    // Plain subtraction would overflow and make the distant past look like the future. The results
    // have to stop at the limits instead.
    CHECK(past - now < TimeSpan());
    CHECK(now - past > TimeSpan());
    CHECK(past - TimeSpan::Days(1) == past);
    CHECK(future + TimeSpan::Days(1) == future);
    CHECK(TimeSpan{INT64_MIN} + TimeSpan::Days(-1) < TimeSpan());
}

TEST_CASE("a settings file controls clock, device and chance") {
    const TemporaryFolder folder;
    const auto path = folder.path / "settings.json";
    // The temporary stream is closed at the end of the statement, so the file is complete before
    // it is loaded.
    std::ofstream(path) << R"({"clock":"2024-03-31T00:30:00Z", "zone":"Europe/Berlin", "seed":7,
        "device":{"model":"P1", "memory":900}, "remote":{"energy":{"fill_time":120}, "name":"a"}})";
    Environment environment, same;
    // The exact comparisons below need a clock that doesn't run on by itself.
    environment.StepClock(true);
    environment.Load(path);
    same.Load(path);
    CHECK(environment.UtcNow() == DateTime::Of(2024, 3, 31, 0, 30));
    CHECK(environment.device.model == "P1");
    CHECK(environment.device.network == "local");  // unchanged
    // An object is kept as its JSON text, a string without its quotes.
    CHECK(environment.remote["energy"] == R"({"fill_time":120})");
    CHECK(environment.remote["name"] == "a");
    // Equal seeds give equal sequences.
    CHECK(environment.random.Next() == same.random.Next());

    // In this night the clocks are set forward from two to three.
    CHECK(environment.Now() == DateTime::Of(2024, 3, 31, 1, 30));
    environment.Advance(TimeSpan::Hours(1));
    CHECK(environment.Now() == DateTime::Of(2024, 3, 31, 3, 30));
    // Berlin is two hours ahead of UTC by then, so its midnight is 22:00 of the day before.
    CHECK(environment.ToUtc(DateTime::Of(2024, 4, 1)) == DateTime::Of(2024, 3, 31, 22));

    std::ofstream(path) << R"({"clok":1})";
    CHECK_THROWS_WITH_AS(Environment().Load(path), doctest::Contains("unknown entry \"clok\""), std::runtime_error);
    // Without TZ the C library uses the system's zone again, and tzset makes it notice the change.
    unsetenv("TZ");
    tzset();
}

TEST_CASE("each day begins once, also where clocks change at midnight") {
    const Environment environment;
    // Each row has a zone, a local midnight and the UTC time at which that day begins. Cairo goes
    // from 0:00 straight to 1:00, so the day begins at the change itself, 22:00 UTC. In Havana the
    // first of the two midnights counts, at 4:00 UTC; the second is an hour later.
    const std::tuple<const char*, DateTime, DateTime> days[] = {
        {"Asia/Kathmandu", DateTime::Of(2024, 4, 26), DateTime::Of(2024, 4, 25, 18, 15)},
        {"Africa/Cairo", DateTime::Of(2024, 4, 26), DateTime::Of(2024, 4, 25, 22)},    // midnight is skipped
        {"America/Havana", DateTime::Of(2024, 11, 3), DateTime::Of(2024, 11, 3, 4)}};  // midnight occurs twice
    for (const auto& [zone, local, utc] : days) {
        CAPTURE(zone);
        // There is no tzset here, so ToUtc has to pick up the new zone itself.
        setenv("TZ", zone, 1);
        CHECK(environment.ToUtc(local) == utc);
    }
    unsetenv("TZ");
    tzset();
}

TEST_CASE("random numbers keep their guarantees") {
    Random random(5);
    const int weights[] = {0, 5, -3};
    for (int i = 0; i < 100; ++i) {
        // Weights of zero or less are never drawn, which leaves only index 1.
        CHECK(random.Weighted(weights) == 1);
        int drawn = random.Range(-3, 3);
        CHECK((drawn >= -3 && drawn < 3));
    }
    // The upper limit is excluded, except when both limits are equal: then that value is returned.
    CHECK(random.Range(4, 4) == 4);
    CHECK(random.Weighted({}) == -1);
    // The distance between these limits doesn't fit an int, so it must be calculated in a wider or
    // unsigned type.
    int low = random.Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
    CHECK(low != std::numeric_limits<int>::max());
}

TEST_CASE("used and free memory are read from the system's files") {
    // The second number counts memory pages, so it is multiplied by the page size.
    CHECK(MemoryInfo::UsedIn("5000 1000 300 1 0 900 0\n") == 1000 * sysconf(_SC_PAGESIZE));
    CHECK(MemoryInfo::UsedIn("5000") == std::nullopt);
    CHECK(MemoryInfo::FreeIn("MemTotal: 9 kB\nMemFree: 2 kB\nMemAvailable: 5 kB\nCached: 1 kB\n") == 5 * 1024);
    // Without MemAvailable the sum of free and cached memory is used: 2 + 1 kB.
    CHECK(MemoryInfo::FreeIn("MemFree:        2 kB\nCached:         1 kB\n") == 3 * 1024);
    CHECK(MemoryInfo::FreeIn("") == std::nullopt);
    CHECK(MemoryInfo::GetFormattedStr(int64_t{7} << 29) == "3.00Gib");
    CHECK(MemoryInfo::GetFormattedStr(2048) == "2Kib");
    CHECK(MemoryInfo::GetFormattedStr((int64_t{7} << 29) - 1, "Free: ") == "Free: 3.49Gib");
}
