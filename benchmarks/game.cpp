// The real game on the merge board: time to start, memory, and the cost of a frame for the main thread. When frames are
// measured, the graphics driver draws nothing: without a GPU, software rendering would dominate the results.
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <time.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <ranges>
#include <thread>

#include "benchmarks/goals.h"
#include "engine/core/container.h"
#include "engine/resources/res_manager.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/windows/window_abstract.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/decor/decor_locations_manager.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "game/tutorial/tutorial.h"
#include "platform/app/find.h"
#include "platform/base/animations.h"
#include "platform/input/input.h"
#include "platform/objects/scenes.h"
#include "platform/outside/environment.h"
#include "platform/render/sprites.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "platform/ui/painter.h"
#include "tests/temporary_folder.h"

using namespace pond;

namespace {

int shown = 0;

}  // namespace

// Replaces SDL functions: the app would sleep between frames, and the display would wait for the next refresh. Here
// frames follow each other immediately.
extern "C" int SDL_WaitEventTimeout(SDL_Event*, int) { return 0; }
extern "C" void SDL_GL_SwapWindow(SDL_Window*) { ++shown; }

namespace {

const std::filesystem::path build = PONDRA_BUILD;

// The data folder of a player who has accepted the terms; otherwise the first window would wait for that.
struct PlayersFolder : TemporaryFolder {
    PlayersFolder() { std::ofstream(path / "preferences.json") << R"({"PrivacyShown": 1})"; }
};

// A process that prints "shown" to stderr when its first picture is on the screen. Killed by the destructor.
class Program {
  public:
    explicit Program(std::vector<std::string> command) {
        std::vector<char*> arguments;
        for (std::string& word : command) arguments.push_back(word.data());
        arguments.push_back(nullptr);
        int ends[2];
        if (pipe2(ends, O_CLOEXEC) != 0) std::abort();
        posix_spawn_file_actions_t channels;
        posix_spawn_file_actions_init(&channels);
        posix_spawn_file_actions_addopen(&channels, 1, "/dev/null", O_WRONLY, 0);
        posix_spawn_file_actions_adddup2(&channels, ends[1], 2);
        if (posix_spawn(&program_, arguments[0], &channels, nullptr, arguments.data(), environ) != 0) std::abort();
        posix_spawn_file_actions_destroy(&channels);
        close(ends[1]);
        output_ = fdopen(ends[0], "r");
    }
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
    ~Program() {
        kill(program_, SIGKILL);
        waitpid(program_, nullptr, 0);
        (void)fclose(output_);
    }

    bool WaitUntilShown() const {
        char line[4096];
        while (fgets(line, sizeof line, output_))
            if (std::string_view(line) == "shown\n") return true;
        return false;
    }
    // Waits until the process uses hardly any processor time for half a second, but at most 10 seconds, since the board
    // never rests for long. In MB.
    double IdleMemory() const {
        double before = UsedSeconds();
        for (int tries = 0; tries < 20 && usleep(500'000) == 0; ++tries) {
            const double now = UsedSeconds();
            if (now - before < 0.02) break;
            before = now;
        }
        size_t all = 0, resident = 0;
        std::ifstream(fmt::format("/proc/{}/statm", program_)) >> all >> resident;
        return static_cast<double>(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
    }

  private:
    double UsedSeconds() const {
        clockid_t clock{};
        timespec used{};
        clock_getcpuclockid(program_, &clock);
        clock_gettime(clock, &used);
        return static_cast<double>(used.tv_sec) + static_cast<double>(used.tv_nsec) * 1e-9;
    }

    pid_t program_ = 0;
    FILE* output_ = nullptr;
};

// --- The whole program

double Median(std::vector<double> values) {
    const auto middle = values.begin() + static_cast<std::ptrdiff_t>(values.size() / 2);
    std::ranges::nth_element(values, middle);
    return *middle;
}

double SecondsUntilShown(benchmark::State& state, const std::vector<std::string>& command) {
    const auto began = std::chrono::steady_clock::now();
    const Program program(command);
    if (!program.WaitUntilShown()) state.SkipWithError("the game quit too early");
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
}

// The game without tutorial, with steps that print "shown" as soon as the board is visible, and then do nothing.
struct GameOnBoard {
    PlayersFolder folder;
    std::string steps = folder.path / "steps";

    GameOnBoard() {
        std::ofstream(steps) << "until cell_00\nlua print(\"shown\")\n"
                                "lua import(\"Game\", \"DeduzUrazod\")\n"
                                "lua Container.Get(\"Game.ITutorial\"):SetCompleted \"*\"\n"
                                "wait 1000000\n";
    }
    std::vector<std::string> Command() const { return {build / "pondra", "--data", folder.path, "--steps", steps}; }
};

const std::vector<std::string> bareWindow = {build / "benchmarks/bare_window"};

// In MB
double MemoryOf(benchmark::State& state, const std::vector<std::string>& command) {
    const Program program(command);
    if (!program.WaitUntilShown()) state.SkipWithError("the game quit too early");
    return program.IdleMemory();
}

// The time until the game's first picture, compared with that of a bare window. Both are measured alternately, and the
// median counts.
void GameStart(benchmark::State& state) {
    const GameOnBoard game;
    // On the first run the driver compiles the shaders, and stores them when a program is idle.
    for (const auto& command : {bareWindow, game.Command()}) MemoryOf(state, command);
    std::vector<double> ratios;
    for (auto _ : state) {
        const double bare = SecondsUntilShown(state, bareWindow);
        const double passed = SecondsUntilShown(state, game.Command());
        state.SetIterationTime(passed);
        ratios.push_back(passed / bare);
    }
    state.counters["ratio"] = Median(ratios);
}
BENCHMARK(GameStart)->Unit(benchmark::kMillisecond)->Iterations(9)->UseManualTime();

// Varies by up to 4 MB, since each thread has a heap of its own and pictures are decoded on whichever thread is free.
// The median counts.
void BoardMemory(benchmark::State& state) {
    const GameOnBoard game;
    std::vector<double> more;
    for (auto _ : state) {
        const double bare = MemoryOf(state, bareWindow);
        more.push_back(MemoryOf(state, game.Command()) - bare);
    }
    state.counters["more_MB"] = Median(more);
}
BENCHMARK(BoardMemory)->Iterations(9);

// --- Frames

// The game without tutorial, which would check its steps now and then.
struct Play {
    PlayersFolder folder;
    Game::Startup game;
    std::optional<app::App> app;

    Play() {
        DescribeProgram();
        setenv("GALLIUM_NOOP", "1", 1);
        app.emplace(app::Options{.data = folder.path, .content = build / "content"}, game, true);
        TheEnvironment().StepClock(true);
        while (!app::FindVisible("cell_00")) Frame();
        DeduzUrazod::Container::Get<Game::ITutorial>()->SetCompleted("*");
        for (int i = 0; i < 60; ++i) Frame();  // until all animations have ended
    }
    void Frame() {
        TheEnvironment().Advance(TimeSpan::Seconds(1.0 / 60));
        app->PlayFrame();
    }
};

struct Cost {
    double seconds = 0;
    int64_t allocations = 0;
    int shown = 0;
};

Cost CostOfAFrame(Play& play) {
    const Cost before{UsedByThisThread(), Allocations(), shown};
    play.Frame();
    return {UsedByThisThread() - before.seconds, Allocations() - before.allocations, shown - before.shown};
}

void Count(benchmark::State& state, const char* name, int64_t sum) {
    state.counters[name] = benchmark::Counter(static_cast<double>(sum), benchmark::Counter::kAvgIterations);
}

// Measures only frames that draw nothing: now and then a hint pulses or a plant twinkles.
void IdleBoard(benchmark::State& state) {
    Play play;
    int64_t allocations = 0;
    for (auto _ : state) {
        Cost cost;
        do cost = CostOfAFrame(play);
        while (cost.shown > 0);
        state.SetIterationTime(cost.seconds);
        allocations += cost.allocations;
    }
    Count(state, "allocations", allocations);
}
BENCHMARK(IdleBoard)->Unit(benchmark::kMillisecond)->Iterations(300)->UseManualTime();

// Measures frames in which `objects` move and change their size.
void Move(benchmark::State& state, Play& play, const std::vector<Object*>& objects) {
    float time = 0;
    const auto move = [&] {
        time += 0.1f;
        for (size_t i = 0; i < objects.size(); ++i) {
            objects[i]->SetAnchoredPosition({static_cast<float>(i % 20) * std::sin(time), 0});
            objects[i]->SetScale(1 + 0.1f * std::sin(time));
        }
        return CostOfAFrame(play);
    };
    for (int i = 0; i < 60; ++i) move();  // until containers have reached their final capacity
    int64_t allocations = 0;
    double seconds = 0;
    int frames = 0;
    // The fastest ten frames count, since waking the thread that draws can take the system longer than the frame itself.
    double fastest = 1, reference = 1;
    for (auto _ : state) {
        const Cost cost = move();
        state.SetIterationTime(cost.seconds);
        allocations += cost.allocations;
        seconds += cost.seconds;
        if (++frames % 10 != 0) continue;
        fastest = std::min(fastest, std::exchange(seconds, 0) / 10);
        reference = std::min(reference, ReferenceWork());
    }
    Count(state, "allocations", allocations);
    state.counters["ratio"] = fastest / reference;
    gfx::DrawList list;
    PaintCanvases(list);
    state.counters["draw_calls"] = static_cast<double>(list.batches.size());
    state.counters["objects"] = static_cast<double>(objects.size());
}

void AllItemsMoving(benchmark::State& state) {
    Play play;
    std::vector<Object*> items;
    for (int i = 0; i < 63; ++i) {
        Object* item = TheScenes().FindObject(fmt::format("citem_{:02}", i));
        if (item && item->IsActiveInHierarchy()) items.push_back(item);
    }
    if (items.size() < 50) return state.SkipWithError("there are too few items on the board");
    Move(state, play, items);
}
BENCHMARK(AllItemsMoving)->Unit(benchmark::kMillisecond)->Iterations(300)->Repetitions(3)->UseManualTime();

// A window over the board, with twenty pictures that swing in it
void WindowWithTweens(benchmark::State& state) {
    Play play;
    const auto window = DeduzUrazod::Open("WinSettings");
    if (!window) return state.SkipWithError("the window didn't open");
    Animations swinging(*window);
    for (int i = 0; i < 20; ++i) {
        const Ref<Object> picture = &Object::Make("picture", &window->Host());
        picture->SetSize({64, 64});
        picture->Add<Image>().SetSprite("icons:energy_icon");
        Tween tween{.seconds = 0.5f, .ease = Ease::InOutSine, .target = picture, .times = 0, .back = true};
        tween.step = [picture, i](float t) { picture->SetAnchoredPosition({t * 100, static_cast<float>(i) * 20}); };
        swinging.Register(tween);
    }
    while (window->OpenCloseAnimation()) play.Frame();
    for (int i = 0; i < 120; ++i) play.Frame();  // until the window is still and containers have grown
    int64_t allocations = 0;
    for (auto _ : state) {
        const Cost cost = CostOfAFrame(play);
        state.SetIterationTime(cost.seconds);
        allocations += cost.allocations;
    }
    Count(state, "allocations", allocations);
}
BENCHMARK(WindowWithTweens)->Unit(benchmark::kMillisecond)->Iterations(300)->UseManualTime();

// --- A minute of play, with frames drawn only when something has changed

void PlayAMinute(benchmark::State& state, bool isTouched) {
    Play play;
    Random random(1);
    for (auto _ : state) {
        const int before = shown;
        const double began = UsedByThisThread();
        double reference = 0;
        int frames = 0, references = 0;
        for (double passed = 0, seconds; passed < 60; passed += seconds, ++frames) {
            if (frames % 60 == 0) {
                reference += ReferenceWork();
                ++references;
            }
            seconds = play.app->FrameSeconds();
            TheEnvironment().Advance(TimeSpan::Seconds(seconds));
            play.app->PlayFrame();
            if (!isTouched || frames % 60 > 5) continue;
            const auto cell = app::FindMiddle(fmt::format("cell_{:02}", random.Range(0, 63)));
            if (frames % 60 == 0 && cell) TheInput().PressMouse(*cell);
            if (frames % 60 == 5 && cell) TheInput().ReleaseMouse(*cell);
        }
        const double used = UsedByThisThread() - began - reference;
        state.SetIterationTime(used);
        state.counters["ratio"] = used / (reference / references);
        state.counters["drawn"] = shown - before;
    }
}
void MinuteOfPlay(benchmark::State& state) { PlayAMinute(state, true); }
BENCHMARK(MinuteOfPlay)->Unit(benchmark::kMillisecond)->Iterations(1)->Repetitions(5)->UseManualTime();
void IdleMinute(benchmark::State& state) { PlayAMinute(state, false); }
BENCHMARK(IdleMinute)->Unit(benchmark::kMillisecond)->Iterations(1)->UseManualTime();

// Loads small pictures one by one and releases each before the next. Measures the slowest one, and memory still in use.
void SixHundredPictures(benchmark::State& state) {
    Play play;
    std::vector<std::string> names;
    for (const char* group : {"items", "blocker_icons", "icons", "castle", "cottage", "mine_finds", "harbour", "lake",
                              "orchard", "square", "treasure", "trophies"}) {
        for (const PictureSheet& sheet : play.app->GetContent().Pictures(group)) {
            for (const SheetPicture& picture : sheet.pictures)
                names.push_back(fmt::format("{}:{}", group, picture.name));
        }
    }
    const auto memory = [] {
        size_t all = 0, resident = 0;
        std::ifstream("/proc/self/statm") >> all >> resident;
        return static_cast<double>(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
    };
    const double before = memory();
    double maxWait = 0, peak = before;
    for (auto _ : state) {
        for (size_t i = 0; i < 600; ++i) {
            const double began = UsedByThisThread();
            const auto picture = gfx::FindSprite(names[i % names.size()]);
            if (picture && picture->size.x * picture->size.y < 200 * 200)
                maxWait = std::max(maxWait, UsedByThisThread() - began);
            peak = std::max(peak, memory());
        }
    }
    state.counters["wait_ms"] = maxWait * 1000;
    state.counters["peak_MB"] = peak - before;
    state.counters["more_MB"] = memory() - before;
}
BENCHMARK(SixHundredPictures)->Iterations(1);

// Loads nearly all pictures of the game while it continues to run at 60 frames per second.
void FiveHundredPictures(benchmark::State& state) {
    using namespace DeduzUrazod;
    Play play;
    const auto scene = Make<Owner>();
    IResManager& groups = *ResManagerProvider::Get(ResourceType::UISprite);
    double longestFrame = 0;
    for (auto _ : state) {
        size_t count = 0;
        std::vector<Task<>> loads;
        for (const char* group : {"items", "blocker_icons", "icons", "kit", "guests", "treasure", "trophies",
                                  "mine_finds", "castle", "cottage", "harbour", "lake", "orchard", "square"}) {
            count += play.app->GetContent().Pictures(group).size();
            loads.push_back(groups.LoadResourceAsync(group, scene));
        }
        auto next = std::chrono::steady_clock::now();
        while (!std::ranges::all_of(loads, &Task<>::IsDone)) {
            const double began = UsedByThisThread();
            play.Frame();
            longestFrame = std::max(longestFrame, UsedByThisThread() - began);
            std::this_thread::sleep_until(next += std::chrono::microseconds(16667));
        }
        state.counters["pictures"] = static_cast<double>(count);
    }
    state.counters["frame_ms"] = longestFrame * 1000;
    groups.UnLoadAllResources(scene);
}
BENCHMARK(FiveHundredPictures)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

// Opens windows for the first time, at 60 frames per second, since other threads decode their pictures meanwhile.
// Measures the longest frame of each, compared with the reference, on the fastest of three attempts, since any other
// program may interrupt one.
void OpeningWindows(benchmark::State& state) {
    std::map<std::string, double> ratios;
    for (auto _ : state) {
        Play play;
        for (const char* name : {"WinSettings", "WinShop", "WinCollections", "WinMergeTournamentHelp"}) {
            Ref<DeduzUrazod::WindowAbstract> window;
            double longestFrame = 0;
            auto next = std::chrono::steady_clock::now();
            do {
                std::this_thread::sleep_until(next += std::chrono::microseconds(16667));
                const double began = UsedByThisThread();
                if (!window) window = DeduzUrazod::Open(name);
                play.Frame();
                longestFrame = std::max(longestFrame, UsedByThisThread() - began);
            } while (window->OpenCloseAnimation());
            longestFrame /= ReferenceWork();
            double& fastest = ratios.try_emplace(name, longestFrame).first->second;
            fastest = std::min(fastest, longestFrame);
            window->Close();
            while (window) play.Frame();
        }
    }
    for (const auto& [name, ratio] : ratios) state.counters[name] = ratio;
    state.counters["ratio"] = std::ranges::max(ratios | std::views::values);
}
BENCHMARK(OpeningWindows)->Iterations(3)->Unit(benchmark::kMillisecond);

// The size of all textures used on the screen, in MB.
double TexturesOnTheScreen() {
    gfx::DrawList list;
    PaintCanvases(list);
    std::set<const gfx::Texture*> textures;
    for (const gfx::Batch& batch : list.batches) textures.insert(batch.texture);
    double bytes = 0;
    for (const gfx::Texture* texture : textures) bytes += static_cast<double>(texture->Bytes());
    return bytes / (1 << 20);
}

// Opens each garden from the board, with all parts but the last restored, and finally the trophy house. All small
// pictures usually share one layer of the atlas. If they arrive in an order that leaves gaps, they need a second one of
// 5.3 MB, which the goal allows.
void OpeningEachGarden(benchmark::State& state) {
    using DeduzUrazod::Container;
    double maxMilliseconds = 0, maxTextures = 0;
    for (auto _ : state) {
        for (int index = 0, last = 1; index <= last; ++index) {
            Play play;
            const auto gardens = Container::Get<Game::IDecorLocationsManager>();
            last = static_cast<int>(gardens->Locations().size());
            for (int i = 0; i < index; ++i) gardens->NextLocation();
            for (int stage = 0; stage < 7 && gardens->CurrentLocation(); ++stage) gardens->CompleteStage(stage);
            const auto began = std::chrono::steady_clock::now();
            Container::Get<DeduzUrazod::IScenesManager>()->SwitchScene("main_screen").RunDetached();
            while (!app::FindVisible("btnPlay")) play.Frame();
            const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - began;
            for (int i = 0; i < 60; ++i) play.Frame();
            const double textures = TexturesOnTheScreen();
            state.counters[fmt::format("{}_ms", index)] = passed.count();
            state.counters[fmt::format("{}_MB", index)] = textures;
            maxMilliseconds = std::max(maxMilliseconds, passed.count());
            maxTextures = std::max(maxTextures, textures);
        }
    }
    state.counters["longest_ms"] = maxMilliseconds;
    state.counters["most_MB"] = maxTextures;
}
BENCHMARK(OpeningEachGarden)->Iterations(1)->Unit(benchmark::kMillisecond);

const bool goals = AddGoals({
    {"opening a window, compared with reference work", "OpeningWindows", "ratio", 30, "times"},
    {"opening a garden: time until it is visible", "OpeningEachGarden", "longest_ms", 300, "ms"},
    {"opening a garden: textures on the screen", "OpeningEachGarden", "most_MB", 20, "MB"},
    {"loading 500 pictures during play: total time", "FiveHundredPictures", "", 1000, "ms"},
    {"loading 500 pictures during play: longest frame", "FiveHundredPictures", "frame_ms", 5, "ms"},
    {"start until the first frame, compared with a bare window", "GameStart", "ratio", 2.2, "times"},
    {"a minute of play, compared with reference work", "MinuteOfPlay", "ratio", 1500, "times"},
    {"a minute without touches: frames drawn", "IdleMinute", "drawn", 3100, ""},
    {"loading 600 pictures: slowest small one", "SixHundredPictures", "wait_ms", 8, "ms"},
    {"loading 600 pictures: peak memory", "SixHundredPictures", "peak_MB", 30, "MB"},
    {"loading 600 pictures: memory still used afterwards", "SixHundredPictures", "more_MB", 40, "MB"},
    {"memory on the board, minus a bare window's", "BoardMemory", "more_MB", 49, "MB"},
    {"idle board: CPU time per frame", "IdleBoard", "", 0.05, "ms"},
    {"idle board: allocations per frame", "IdleBoard", "allocations", 0, ""},
    {"all items moving, compared with reference work", "AllItemsMoving", "ratio", 0.5, "times"},
    {"all items moving: allocations per frame", "AllItemsMoving", "allocations", 0, ""},
    {"all items moving: draw calls", "AllItemsMoving", "draw_calls", 12, ""},
    {"a window and 20 tweens: CPU time per frame", "WindowWithTweens", "", 0.15, "ms"},
    {"a window and 20 tweens: allocations per frame", "WindowWithTweens", "allocations", 0, ""},
});

}  // namespace
