// The device as the application sees it: memory, network and safe area.
#include <doctest/doctest.h>
#include <fmt/format.h>

#include "engine/application/descriptions.h"
#include "engine/application/device_overlays.h"
#include "engine/core/app_global.h"
#include "engine/services/requests/network_reachability.h"
#include "platform/base/frame.h"
#include "platform/outside/environment.h"
#include "platform/types/description.h"
#include "platform/ui/canvas.h"

using namespace DeduzUrazod;

TEST_CASE("listeners are notified when the network changes") {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeServices});
    // Moves the clock and the frames by the same two seconds, in four steps.
    const auto play = [] {
        for (int i = 0; i < 4; ++i) {
            TheEnvironment().Advance(TimeSpan::Seconds(0.5));
            RunFrame(0.5);
        }
    };
    TheEnvironment().StepClock(true);
    std::string recorded;
    const auto service = Make<NetworkReachabilityService>(1000);
    CHECK(service->IsNetworkReachable());  // the first query determines the state
    service->NetworkConnected().AddListener([&] { recorded += "+"; });
    service->NetworkDisconnected().AddListener([&] { recorded += "-"; });
    service->NetworkReachabilityChanged().AddListener(
        [&](ReachabilityState state) { recorded += fmt::to_string(static_cast<int>(state)); });
    play();
    for (const char* network : {"carrier", "none", "local"}) {
        TheEnvironment().SetNetwork(network);
        play();
    }
    // The first play reports the current network, +2, though nothing was switched. The change to
    // carrier counts as a new connection, +1, without a disconnection before it; then come -0 for
    // none and +2 for local.
    CHECK(recorded == "+2+1-0+2");
    service->Dispose();
    TheEnvironment().SetNetwork("none");
    play();
    CHECK(service->IsNetworkReachable());  // the last known state
}

TEST_CASE("the safe area excludes notches and bars, unless they cover less than a pixel") {
    DescribeTypes({DescribeBase});
    TheScreen().SetPixels({1080, 2400});
    // Of 2400 pixels, a height of 0.9667 leaves out about 80, which counts. An edge of 0.0002 is
    // 0.48 pixels and is ignored, as is an area without size.
    struct {
        const char* answer;
        std::optional<Rect> safe;
    } const cases[] = {{"{}", std::nullopt},
                       {R"({"width": 1, "height": 0.9667})", Rect{0, 0, 1, 0.9667f}},
                       {R"({"y": 0.0002, "width": 1, "height": 0.9998})", std::nullopt},
                       {R"({"width": 0, "height": 0})", std::nullopt}};
    for (const auto& [answer, safe] : cases) {
        CAPTURE(answer);
        // Answers stay set for the following cases, so the one that leaves the default in place
        // has to be first.
        if (std::string_view(answer) != "{}") TheEnvironment().answers["phone.SafeArea"] = answer;
        AppGlobal::InitAppVars();
        CHECK((AppGlobal::SafeArea() == safe));
    }
    TheEnvironment().answers.clear();
    // The safe area and the screen size are global, so they are restored for the tests that
    // follow.
    AppGlobal::InitAppVars();
    TheScreen().SetPixels(Screen::reference);
}

TEST_CASE("the memory counter turns from green to red as memory runs out") {
    constexpr int64_t mebibyte = 1 << 20;
    // Unknown memory is shown like the worst case. At 12.5 MiB red and green are both full, which
    // gives yellow.
    CHECK(MemoryCounter::ColorFor(std::nullopt) == Color{1, 0, 0, 1});
    CHECK(MemoryCounter::ColorFor(5 * mebibyte) == Color{1, 0, 0, 1});
    CHECK(MemoryCounter::ColorFor(12 * mebibyte + mebibyte / 2) == Color{1, 1, 0, 1});
    CHECK(MemoryCounter::ColorFor(300 * mebibyte) == Color{0, 1, 0, 1});
}
