// The cost of a thousand more described classes at the start of the game.
#include <malloc.h>

#include "benchmarks/goals.h"
#include "platform/types/describe.h"

using namespace pond;

namespace {

template <int number>
constexpr auto nameOf = [] {
    std::array<char, 16> name{"Bench.Many"};
    for (int i = 0, rest = number; i < 3; ++i, rest /= 10)
        name[static_cast<size_t>(12 - i)] = static_cast<char>('0' + rest % 10);
    return name;
}();

// Members that are typical of a window.
template <int number>
struct Many {
    int count = 0;
    std::string text;
    std::vector<int> list;
    bool isOpen = false;
    void Open(int) { isOpen = true; }
    int Count() const { return count; }
    static void Describe() {
        Class<Many> c(nameOf<number>.data());
        c.field("count", &Many::count);
        c.field("text", &Many::text);
        c.field("list", &Many::list);
        c.method("Open", &Many::Open);
        c.property("Count", &Many::Count);
    }
};

template <int... numbers>
void DescribeMany(std::integer_sequence<int, numbers...>) {
    for (const auto describe : {&Many<numbers>::Describe...}) describe();
}

// Makes the system provide the heap's memory in advance. The time that this takes depends more on the machine than on the
// program, and another goal limits the memory.
void ReserveMemory(int bytes) {
    for (const int threshold : {M_MMAP_THRESHOLD, M_TRIM_THRESHOLD}) mallopt(threshold, 2 * bytes);
    std::string memory(static_cast<size_t>(bytes), ' ');
    benchmark::DoNotOptimize(memory.data());
}

void DescribeThousandTypes(benchmark::State& state) {
    ReserveMemory(4 << 20);
    for (auto _ : state) {
        double reference = 0;
        for (int i = 0; i < 10; ++i) reference += ReferenceWork() / 10;
        const size_t before = mallinfo2().uordblks;
        const double began = UsedByThisThread();
        DescribeTypes({DescribeBase, +[] { DescribeMany(std::make_integer_sequence<int, 1000>()); }});
        state.counters["ratio"] = (UsedByThisThread() - began) / reference;
        state.counters["MB"] = static_cast<double>(mallinfo2().uordblks - before) / (1 << 20);
    }
}
BENCHMARK(DescribeThousandTypes)->Unit(benchmark::kMillisecond)->Iterations(1);  // only once per process

const bool goals = AddGoals({
    {"1,000 more types, compared with reference work", "DescribeThousandTypes", "ratio", 16, "times"},
    {"describing 1,000 more types: memory", "DescribeThousandTypes", "MB", 3, "MB"},
});

}  // namespace
