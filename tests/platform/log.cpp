/*
 * Checks that a log listener isn't called for messages that it logs itself, and that listeners can
 * be removed while other threads notify them. The first test goes through the global log
 * functions. The others use a small subclass of ThreadedListeners that passes plain numbers, so
 * that calls and removals on two threads can be staged step by step.
 */
#include "platform/base/log.h"

#include <doctest/doctest.h>

#include <barrier>
#include <chrono>
#include <stdexcept>
#include <thread>

#include "platform/base/threaded_listeners.h"

using namespace pond;

TEST_CASE("a log listener receives every message except its own") {
    std::vector<std::string> received;
    int id = AddLogListener([&](const LogMessage& message) {
        received.push_back(std::string(message.text));
        LogInfo("from the listener");
    });
    LogWarning("one");
    try {
        throw std::runtime_error("two");
    } catch (...) {
        LogCurrentException("test");
    }
    RemoveLogListener(id);
    LogInfo("three");
    CHECK(received == std::vector<std::string>{"one", "test: two"});
}

namespace {

struct Numbers : ThreadedListeners<int> {
    void Log(int number) const {
        Notify(number, [](const std::exception&) {});
    }
};

}  // namespace

TEST_CASE("a listener is never called after its removal, whatever other threads log") {
    Numbers numbers;
    std::atomic<bool> hasBegun = false, hasEnded = false;
    const int slow = numbers.Add([&](int) {
        hasBegun = true;
        hasBegun.notify_all();
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        hasEnded = true;
    });
    int received = 0, last = 0;
    numbers.Add([&](int) { numbers.Remove(last); });
    last = numbers.Add([&](int) { received++; });
    std::thread thread([&] { numbers.Log(1); });
    // Waits until the slow listener is running on the other thread. Remove must then block until
    // that call has ended, or hasEnded would still be false.
    hasBegun.wait(false);
    numbers.Remove(slow);
    CHECK(hasEnded);
    thread.join();
    CHECK(received == 0);
}

TEST_CASE("listeners on two threads can remove each other") {
    Numbers numbers;
    std::barrier both(2);
    std::array<int, 2> ids{};
    for (const int own : {0, 1}) {
        ids[own] = numbers.Add([&, own](int number) {
            if (number != own) return;
            // Both listeners are inside their calls from here on, so a Remove that waited for the
            // other call would deadlock.
            both.arrive_and_wait();
            numbers.Remove(ids[1 - own]);
        });
    }
    std::thread other([&] { numbers.Log(1); });
    numbers.Log(0);
    other.join();
    CHECK(numbers.IsEmpty());
}
