// Analytics events on their way to the services.
#include "engine/core/analytics.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include "engine/application/descriptions.h"
#include "engine/extras/diagnostics/payload.h"
#include "engine/extras/diagnostics/threaded_analytics.h"
#include "platform/base/frame.h"
#include "platform/objects/object.h"
#include "platform/types/describe.h"
#include "platform/types/description.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

TEST_CASE("a long text is split into as many attributes as an event can take, and only its middle is cut") {
    // Attributes and metrics share the limit, and the metric that counts the pieces takes a place
    // too: 10 - 2 others - 1 leaves 7 of the 10 pieces that 1000 characters need, while a limit of
    // 13 leaves all 10. With a limit of 3 only two pieces fit, the start and the end, with no room
    // for a mark between them.
    struct {
        int maxParts, others, length;
        size_t pieces;  // of at most 100 characters
        bool isCut;
    } const cases[] = {{10, 2, 1000, 7, true}, {13, 2, 1000, 10, false}, {3, 0, 300, 2, false}, {10, 0, 0, 0, false}};
    for (const auto& one : cases) {
        CAPTURE(one.maxParts);
        std::map<std::string, std::string> attributes;
        std::map<std::string, double> metrics;
        for (int i = 0; i < one.others; i++) metrics["other" + std::to_string(i)] = i;
        std::string text;
        // A new letter every 100 characters shows which part of the text a piece comes from.
        for (int i = 0; i < one.length; i++) text += static_cast<char>('a' + i / 100);
        PayloadBuilder(one.maxParts, 100, "part{0}", "parts").Build(text, attributes, metrics);
        CHECK(attributes.size() == one.pieces);
        CHECK(metrics["parts"] == one.pieces);
        CHECK(attributes.size() + metrics.size() <= static_cast<size_t>(one.maxParts));
        if (one.pieces == 0) continue;
        CHECK(attributes["part0"][0] == 'a');
        CHECK(attributes[fmt::format("part{}", one.pieces - 1)].back() == text.back());
        CHECK((attributes[fmt::format("part{}", one.pieces / 2)] == "<CUT_LINE>") == one.isCut);
    }
    const Errors errors;
    std::map<std::string, std::string> full{{"a", ""}};
    std::map<std::string, double> none;
    // The attribute that is already there leaves too little room, so the map stays as it was and
    // the text goes into the log.
    PayloadBuilder(2, 100, "part{0}", "").Build("text", full, none);
    CHECK(full.size() == 1);
    CHECK(errors.lines == std::vector<std::string>{"Can't build error payload for string: text"});
    // The lengths agree with UTF-16 units: the rabbit takes two, fills a piece alone and is not
    // split.
    CHECK(PayloadBuilder::GenChunks("a🐰b", 2) == std::vector<std::string>{"a", "🐰", "b"});
    CHECK(PayloadBuilder::GenChunks(std::string(100'000, 'a'), 100).size() == 1000);  // without a noticeable pause
}

TEST_CASE("an event is adapted to the limits of its service") {
    AnalyticsEvent event("e");
    event.AddAttribute("Level", "Äb🐰cd").AddAttribute("b", "x").AddAttribute("level2", "x").AddAttribute("id", "");
    event.AddMetric("gold", 5).AddMetric("player_name", 1);
    const auto keys = [](const AnalyticsEvent& fitting) {
        std::string text;
        for (const auto& [key, value] : fitting.Attributes()) text += key + "=" + value + " ";
        for (const auto& [key, value] : fitting.Metrics()) text += fmt::format("{}={} ", key, value);
        return text;
    };
    const Errors errors;
    // Keys and values become lower case, so Level is found as level in the renaming table. The
    // value is cut to 4 units: ä, b and two for the rabbit.
    CHECK(keys(PayloadPreprocessor(10, 4, {{"level", "lvl"}}).Preprocess(event)) == "lvl=äb🐰 gold=5 player_name=1 ");
    CHECK(errors.lines.size() == 4);  // two invalid keys, an empty value and a long one
    // Six entries meet a limit of four. Dropping b and gold, found regardless of case, brings them
    // down to four, and player_name stays although it is listed. level2 and id are left out as
    // before.
    CHECK(keys(PayloadPreprocessor(4, 4, {}, {"b", "nothing", "GOLD", "player_name"}).Preprocess(event)) ==
          "level=äb🐰 player_name=1 ");
    CHECK(keys(PayloadPreprocessor(1, 4).Preprocess(event)) == "level=äb🐰 ");
}

TEST_CASE("events from other threads may only delay a frame for a short time") {
    struct Slow final : IAnalyticsProvider {
        int received = 0;
        void Send(const AnalyticsEvent&) override {
            std::this_thread::sleep_for(std::chrono::milliseconds(101));
            ++received;
        }
    };
    const auto slow = std::make_shared<Slow>();
    const auto manager = Make<AnalyticsManager>();
    manager->Register(slow);
    // The join makes sure that both events are waiting before the first frame.
    std::thread([&] {
        for (const char* name : {"a", "b"}) manager->Send(AnalyticsEvent(name));
    }).join();
    const Errors errors;
    // Each event takes 101 ms, over the limit of 100, so the frame leaves the next one for later:
    // 0 are received before the first frame, then 1, then 2.
    for (const int received : {0, 1, 2}) {
        CHECK(slow->received == received);
        RunFrame();
    }
    CHECK(errors.lines == std::vector<std::string>(2, "VortaDispatcher: Action time exceed 100ms!"));
    CHECK_THROWS_AS(AnalyticsEvent(std::shared_ptr<IInAppProduct>()), std::invalid_argument);
}

TEST_CASE("slow analytics services receive all events in order, on a separate thread") {
    struct Slow final : IAnalyticsProvider {
        std::string received;
        std::thread::id thread;
        std::atomic<bool> isBusy = true;
        void Send(const AnalyticsEvent& event) override {
            // Blocks while isBusy is true. If the manager called this on the test's own thread,
            // the test would hang here.
            isBusy.wait(true);
            thread = std::this_thread::get_id();
            received += event.Name() + " ";
        }
    };
    struct Broken final : IAnalyticsProvider {
        // Fails for each of the 9 events, which must neither end the thread nor keep events from
        // the other provider.
        void Send(const AnalyticsEvent&) override { throw std::runtime_error("a fault of its own"); }
    };
    const Errors errors;
    const auto slow = std::make_shared<Slow>();
    {
        const auto manager = Make<AnalyticsManagerThreaded>();
        manager->Register(slow);
        manager->Register(std::make_shared<Broken>());
        for (int i = 0; i < 9; i++) manager->Send(AnalyticsEvent(fmt::to_string(i)));
        CHECK(slow->received.empty());
        slow->isBusy = false;
        slow->isBusy.notify_all();
    }
    // The manager must be finished by now, because the results are read below without a lock.
    FreeDestroyed();
    CHECK(slow->received == "0 1 2 3 4 5 6 7 8 ");
    CHECK(slow->thread != std::this_thread::get_id());
    CHECK(errors.lines.size() == 9);
}

TEST_CASE("a script that sends no event only logs an error") {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeCore});
    const Errors errors;
    const auto manager = Make<AnalyticsManager>();
    // The empty argument list stands for a script that passes nothing; the event arrives as null.
    CallMember(typeOf<IAnalyticsManager>, static_cast<IAnalyticsManager*>(manager.get()), "Send", {});
    CHECK(errors.lines == std::vector<std::string>{"AnalyticsManager: Event is null"});
}
