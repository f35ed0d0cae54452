// The main function: reads the options, runs frames or sessions of steps, and reports why the program can't start.
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <SDL.h>

#include "platform/app/app.h"
#include "platform/app/step_player.h"
#include "platform/files/files.h"
#include "platform/kits/phone.h"
#include "platform/outside/environment.h"
#include "platform/types/description.h"
#include "platform/types/json.h"

#if __has_feature(address_sanitizer)
// Ignores memory that graphics drivers still hold when they are unloaded.
extern "C" const char* __lsan_default_suppressions() { return "leak:<unknown module>\n"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
#endif

#if defined(__GLIBC__) && !__has_feature(address_sanitizer)
// Puts large blocks into pages of 2 MB. Software renderers allocate their textures with this function and fill them
// immediately, which takes a fiftieth of the time this way.
extern "C" int posix_memalign(void** memory, size_t alignment, size_t size) noexcept {
    constexpr size_t page = 2 << 20;
    const bool isLarge = size >= page;
    void* const found = std::aligned_alloc(isLarge ? std::max(page, alignment) : alignment, size);
    if (!found) return ENOMEM;
    if (isLarge) madvise(found, size / page * page, MADV_HUGEPAGE);  // only a hint
    *memory = found;
    return 0;
}
#endif

namespace app {
namespace {

// The player's folder for programs that must leave no data behind.
class TemporaryFolder {
  public:
    TemporaryFolder() : path_((std::filesystem::temp_directory_path() / "pondra-XXXXXX").string()) {
        if (!mkdtemp(path_.data()))
            throw std::runtime_error(fmt::format("Can't create the temporary folder {}", path_));
    }
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path_, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    const std::string& Path() const { return path_; }

  private:
    std::string path_;
};

bool PlaySteps(const Options& options, const Session& session, App& app) {
    StepPlayer player(app);
    for (const Step& step : session.steps) {
        try {
            player.Play(step);
        } catch (const std::exception& error) {
            fmt::print(stderr, "{}:{}: {} {}: {}\n", options.steps.string(), step.line, step.name, step.rest,
                       error.what());
            return false;
        }
    }
    return true;
}

int Play(const Options& options, Game& game) {
    App app(options, false, game);
    while (!app.IsQuitting()) {
        app.PlayFrame();
        app.AwaitNextFrame();
    }
    return 0;
}

// `passed` is the time at which the clocks begin; it is set to the time at the end.
int PlaySession(Options options, const Session& session, Game& game, TimeSpan& passed) {
    TheEnvironment().Advance(passed);
    if (!session.phone.empty()) {  // another device: its own folder, but the same simulated servers
        TheEnvironment().answers.try_emplace("peer.Folder", Json((options.data / "peer").string()).ToText());
        options.data /= session.phone;
    }
    App app(options, session.TakesScreenshots(), game);
    const bool isDone = PlaySteps(options, session, app);
    passed = TheEnvironment().SinceStart();
    if (isDone && session.isKilled) _exit(0);
    return isDone ? 0 : 1;
}

// Each session has a process of its own, so that a killed one leaves nothing but its files.
int PlaySessions(const Options& options, const std::vector<Session>& sessions, Game& game) {
    void* shared = mmap(nullptr, sizeof(TimeSpan), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (shared == MAP_FAILED) throw std::runtime_error("Can't allocate shared memory");
    TimeSpan& passed = *new (shared) TimeSpan;
    for (const Session& session : sessions) {
        const pid_t child = fork();
        if (child == 0) std::exit(PlaySession(options, session, game, passed));
        int status = 1;
        waitpid(child, &status, 0);
        if (status != 0) return 1;
    }
    return 0;
}

int Run(Options options, Game& game) {
    if (!options.isOffscreen) phone::ReadDevice(TheEnvironment().device);
    TheEnvironment().Load(options.settings);
    std::optional<TemporaryFolder> temporary;
    if (options.isOffscreen && options.data.empty()) options.data = temporary.emplace().Path();
    if (options.steps.empty()) return Play(options, game);

    const std::vector<Session> sessions = ReadSteps(options.steps);
    TimeSpan passed;
    if (sessions.size() == 1) return PlaySession(options, sessions[0], game, passed);
    return PlaySessions(options, sessions, game);
}

}  // namespace

int Run(std::span<const char* const> arguments, Game& game) {
    const auto options = ReadOptions(arguments);
    if (!options) {
        fmt::print(stderr, "{}\n", options.error());
        return 1;
    }
    if (!options->types.empty()) return files::Write(options->types, DescribedTypesAsJson()) ? 0 : 1;
    try {
        return Run(*options, game);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        if (options->isOffscreen) return 1;
        SDL_Quit();  // a window that couldn't be opened leaves handlers that ignore Ctrl+C while the message is shown
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Pondra", error.what(), nullptr);
        return 1;
    }
}

}  // namespace app
