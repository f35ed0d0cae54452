// Serializing and parsing the records of a full board by their type descriptions, compared with handwritten code.
#include "platform/types/json.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "benchmarks/goals.h"
#include "platform/types/describe.h"

using namespace pond;

namespace {

// ToJsonManually() leaves out fields that equal these defaults, and ParseManually() falls back to
// the same values, so a changed default must be changed in both.
struct Item {
    std::string key = "";
    int level = 0;
    int64_t until = 0;
    bool locked = false;
    std::vector<int> drops;
};

// The short keys must match those in ToJsonManually(), since ParseDescribed() reads the text that
// it writes.
void DescribeItems() {
    Class<Item> c("Bench.Item");
    c.field("key", &Item::key).json("k");
    c.field("level", &Item::level).json("l");
    c.field("until", &Item::until).json("u");
    c.field("locked", &Item::locked).json("x");
    c.field("drops", &Item::drops).json("d");
}

// Item 10, for example, is {"flower1", 10, 638000000010, false, {10, 2, 3}}.
std::vector<Item> Board() {
    DescribeTypes({DescribeItems});
    std::vector<Item> board;
    for (int i = 0; i < 63; ++i)
        board.push_back({fmt::format("flower{}", i % 9), i % 12, 638000000000 + i, i % 7 == 0, {i, 2, 3}});
    return board;
}

// Skips fields with default values, except "d", which is written even for an empty list. Item 0
// has level 0 and becomes {"k":"flower0","u":638000000000,"x":true,"d":[0,2,3]}.
std::string ToJsonManually(const std::vector<Item>& board) {
    auto list = nlohmann::ordered_json::array();
    for (const Item& item : board) {
        // The reference is good for this pass only, since the next emplace_back() can move the
        // elements.
        auto& json = list.emplace_back(nlohmann::ordered_json::object());
        if (!item.key.empty()) json["k"] = item.key;
        if (item.level) json["l"] = item.level;
        if (item.until) json["u"] = item.until;
        if (item.locked) json["x"] = item.locked;
        json["d"] = item.drops;
    }
    return list.dump();
}

void SerializeManually(benchmark::State& timer) {
    const std::vector<Item> board = Board();
    for (auto _ : timer) benchmark::DoNotOptimize(ToJsonManually(board));
}

void SerializeDescribed(benchmark::State& timer) {
    const std::vector<Item> board = Board();
    for (auto _ : timer) benchmark::DoNotOptimize(ToJson(board));
}

void ParseManually(benchmark::State& timer) {
    const std::string text = ToJsonManually(Board());
    for (auto _ : timer) {
        std::vector<Item> board;
        for (const auto& json : nlohmann::json::parse(text)) {
            Item& item = board.emplace_back();
            item.key = json.value("k", "");
            item.level = json.value("l", 0);
            // The type of the fallback decides the type of the result. A plain 0 would read an
            // int, too small for 638000000000.
            item.until = json.value("u", int64_t{0});
            item.locked = json.value("x", false);
            item.drops = json.value("d", std::vector<int>());
        }
        benchmark::DoNotOptimize(board);
    }
}

void ParseDescribed(benchmark::State& timer) {
    // The same handwritten text as in ParseManually(), made before the timing, so that both
    // parsers get equal input.
    const std::string text = ToJsonManually(Board());
    for (auto _ : timer) benchmark::DoNotOptimize(FromJson<std::vector<Item>>(text));
}

}  // namespace

BENCHMARK(SerializeManually);
BENCHMARK(SerializeDescribed);
BENCHMARK(ParseManually);
BENCHMARK(ParseDescribed);
