// What the root of the program knows of the phone.
#include <doctest/doctest.h>

#include "engine/application/memory_info.h"
#include "engine/services/requests/network_reachability.h"
#include "platform/base/frame.h"
#include "platform/outside/outside.h"

using namespace DeduzUrazod;

TEST_CASE("the system's files tell how much memory is used and free") {
    CHECK(MemoryInfo::UsedIn("5000 1000 300 1 0 900 0\n") == 1000 * 4096);
    CHECK(MemoryInfo::UsedIn("5000") == std::nullopt);
    CHECK(MemoryInfo::FreeIn("MemTotal: 9 kB\nMemFree: 2 kB\nMemAvailable: 5 kB\nCached: 1 kB\n") == 5 * 1024);
    CHECK(MemoryInfo::FreeIn("MemFree:        2 kB\nCached:         1 kB\n") == 3 * 1024);
    CHECK(MemoryInfo::FreeIn("") == std::nullopt);
    CHECK(MemoryInfo::GetFormattedStr(int64_t{7} << 29) == "3.00Gib");
    CHECK(MemoryInfo::GetFormattedStr(2048) == "2Kib");
}

TEST_CASE("a network that comes and goes") {
    const auto play = [] {
        for (int i = 0; i < 4; ++i) {
            TheOutside().Advance(TimeSpan::Seconds(0.5));
            RunFrame(0.5);
        }
    };
    TheOutside().StepClock(true);
    std::string told;
    const auto service = Make<NetworkReachabilityService>(1000);
    CHECK(service->IsNetworkReachable());  // also when nothing was asked before
    service->NetworkConnected().AddListener([&] { told += "+"; });
    service->NetworkDisconnected().AddListener([&] { told += "-"; });
    service->NetworkReachabilityChanged().AddListener(
        [&](ReachabilityState state) { told += fmt::to_string(static_cast<int>(state)); });
    play();
    for (const char* network : {"carrier", "none", "local"}) {
        TheOutside().device.network = network;
        play();
    }
    CHECK(told == "+2+1-0+2");
    service->Dispose();
    TheOutside().device.network = "none";
    play();
    CHECK(service->IsNetworkReachable());  // what it knew last
    TheOutside().device.network = "local";
    TheOutside().StepClock(false);
}
