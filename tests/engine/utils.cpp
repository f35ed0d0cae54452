/*
 * Two tests that check numbers and callbacks against exact expected values. The first compares a
 * random generator with a copy restored from its JSON, drawing from both in step, so each draw
 * from one needs its match from the other before they are compared again. The second drives
 * delayed calls and a network probe by running frames by hand, since their callbacks arrive while
 * frames run. Local servers stand in for the probed hosts.
 */
#include "engine/core/utils.h"

#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/core/coroutine_starter.h"
#include "engine/core/tavro_random.h"
#include "platform/base/frame.h"
#include "platform/objects/object.h"
#include "platform/outside/environment.h"
#include "platform/types/json.h"
#include "tests/local_server.h"

using namespace DeduzUrazod;

TEST_CASE("a stored random generator continues with the same numbers") {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeCore});
    TavroRandom first(0);
    CHECK(first.IntValue() == 1559595546);
    CHECK(first.IntValue() == 1755192844);
    // The sign of a seed is ignored. The smallest int has no positive counterpart, so it has to
    // give the same sequence as the largest int instead of overflowing.
    CHECK(TavroRandom(5).IntValue() == TavroRandom(-5).IntValue());
    CHECK(TavroRandom(std::numeric_limits<int>::min()).IntValue() ==
          TavroRandom(std::numeric_limits<int>::max()).IntValue());
    TavroRandom great(1081090378);
    for (int i = 0; i < 10; ++i) CHECK(great.Value() >= 0);
    for (int i = 0; i < 70; ++i) first.IntValue();
    auto second = FromJson<TavroRandom>(ToJson(first));
    for (int i = 0; i < 70; ++i) CHECK(first.IntValue() == second.IntValue());

    std::array<uint8_t, 3> bytes{};
    second.FillArray(bytes);
    // Each byte uses up one whole draw and keeps its lowest eight bits: a draw of 1559595546 would
    // give 26. Drawing from first here also brings both generators level again.
    for (const uint8_t byte : bytes) CHECK(byte == first.IntValue() % 256);

    // The upper bound is exclusive, except that equal bounds return that bound; reversed bounds
    // throw.
    CHECK(first.Range(3, 3) == 3);
    CHECK_THROWS(first.Range(3, 2));
    int low = 0, high = 0;
    for (int i = 0; i < 1000; ++i) {
        const int near = first.Range(-2, 3);
        CHECK((near >= -2 && near < 3));
        // The width of this range doesn't fit in an int. Both signs have to turn up about 500
        // times in 1000 draws, and 400 leaves room for chance.
        if (first.Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()) < 0)
            ++low;
        else
            ++high;
    }
    CHECK(low > 400);
    CHECK(high > 400);

    // A stored state with negative indexes and arbitrary array contents must still load and give
    // draws that aren't negative.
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
    // An empty callback is accepted as well; nothing may fail when its time comes.
    Utils::InvokeWithDelay(0.5f, {});
    RunFrame(0.4);
    CHECK(calls == 0);
    RunFrame(0.2);
    // The delay has already passed after 0.4 + 0.2 seconds. The extra second shows that the call
    // isn't repeated.
    RunFrame(1);
    CHECK(calls == 1);

    // The first host answers correctly, then only the second, then neither.
    const std::string blank = "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n", login = "HTTP/1.1 200 OK\r\n\r\nlog in";
    const std::pair<std::string, std::string> answers[] = {
        {blank, login}, {login, "HTTP/1.1 204 No Content\r\n\r\n"}, {login, login}};
    std::string results;
    for (const auto& [one, two] : answers) {
        LocalServer first({one}), second({two});
        TheEnvironment().hosts = {{"probe1", first.url}, {"probe2", second.url}};
        const size_t before = results.size();
        Utils::CheckInternetReachabilityAsync([&](bool isReached) { results += isReached ? "yes " : "no "; });
        // The servers live only for this round, so the answer has to arrive before the next one
        // begins. Any answer makes results longer, which ends the loop.
        while (results.size() == before) {
            RunFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    TheEnvironment().hosts = {};
    Utils::CheckInternetReachabilityAsync([&](bool isReached) { results += isReached ? "yes " : "no "; });
    // The last "yes " comes from the call without hosts. No frame runs after it, so its callback
    // must be called before the function returns.
    CHECK(results == "yes yes no yes ");
    Destroy(object);
}
