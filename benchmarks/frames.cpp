// What the real game takes: to start, and for a frame. The graphics driver does nothing here, so that only the program's
// own part is measured.
#include <benchmark/benchmark.h>

#include <fstream>

#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/base/outside.h"
#include "platform/objects/scenes.h"
#include "platform/ui/painter.h"

static size_t allocations = 0;
// The default new[] calls this operator too, so arrays are counted, but direct calls of malloc are
// not.
void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

constexpr const char* program = PONDRA_BUILD "/pondra";

// The variables are set before the app is created, because the drivers read them when they start.
// `app` is declared after `game` and so is destroyed first, while the game it was given still
// exists.
struct RunningGame {
    Game::Startup game;
    std::optional<app::App> app;

    RunningGame() {
        setenv("GALLIUM_NOOP", "1", 1);
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("ALSOFT_DRIVERS", "null", 1);
        DescribeProgram();
        app::Options options;
        options.data = std::filesystem::temp_directory_path() / "pondra_benchmark";
        options.content = PONDRA_BUILD "/content";
        app.emplace(options, true, game);
        while (!app::FindVisible("cell_00")) app->PlayFrame();
        TheOutside().StepClock(true);  // it stands still from now on, and so does everything that moves by itself
        for (int i = 0; i < 10; ++i) app->PlayFrame();
    }
};

// Starts the game on the first call and shares it afterwards, so changes that one benchmark makes
// to the board remain for the next.
RunningGame& TheGame() {
    static RunningGame game;
    return game;
}

void PlayFrames(benchmark::State& state, const std::function<void()>& change) {
    app::App& app = *TheGame().app;
    // Read after TheGame() has returned, so that allocations made during the start don't count.
    const size_t before = allocations;
    for (auto _ : state) {
        change();
        app.PlayFrame();
    }
    // Divides by the number of iterations: 5000 allocations in 1000 frames are shown as 5.
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
    // Painted once more outside the loop, which affects neither the time nor the allocations.
    gfx::DrawList list;
    PaintCanvases(list);
    state.counters["draw calls"] = static_cast<double>(list.batches.size());
}

void RestingBoard(benchmark::State& state) {
    PlayFrames(state, [] {});
}
BENCHMARK(RestingBoard)->MinTime(0.5)->Unit(benchmark::kMicrosecond);

void FiftyItemsMoving(benchmark::State& state) {
    // The items can be found only once the game has loaded the board.
    TheGame();
    std::vector<Object*> items;
    // Numbers without an object are skipped, so fewer than 50 items move if the board has fewer.
    for (int i = 0; i < 63 && items.size() < 50; ++i) {
        if (Object* item = TheScenes().FindObject(fmt::format("citem_{:02}", i))) items.push_back(item);
    }
    float turn = 0;
    // Items circle with radius 10 and scale between 0.8 and 1.2. In the first frame turn is 0.1,
    // which gives scale 1.02 and position (9.95, 1.00).
    PlayFrames(state, [&] {
        turn += 0.1f;
        for (Object* item : items) {
            item->SetScale(1 + 0.2f * std::sin(turn));
            item->SetAnchoredPosition({10 * std::cos(turn), 10 * std::sin(turn)});
        }
    });
}
BENCHMARK(FiftyItemsMoving)->MinTime(0.5)->Unit(benchmark::kMicrosecond);

// From the start of the process to the first picture of the board, and its end.
void StartToBoard(benchmark::State& state) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path(), steps = folder / "start.steps";
    // The temporary stream closes at the end of this statement, so the file is complete before the
    // game reads it.
    std::ofstream(steps) << "until cell_00\nshot " << (folder / "start.png").string() << "\n";
    const std::string command = fmt::format("{} --offscreen --steps {} 2>/dev/null", program, steps.string());
    for (auto _ : state) {
        if (std::system(command.c_str()) != 0) return state.SkipWithError("the game doesn't start");
    }
}
// Real time is needed because the work happens in a child process, whose processor time isn't
// counted here.
BENCHMARK(StartToBoard)->Iterations(10)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
