#include "platform/app/app.h"

#include "platform/app/steps.h"
#include "platform/audio/openal/output.h"
#include "platform/audio/silent/silent.h"
#include "platform/base/description.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/base/outside.h"
#include "platform/files/files.h"
#include "platform/input/pointers.h"
#include "platform/kits/kit.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/redraw.h"
#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "platform/render/gles/gles.h"
#include "platform/text/translations.h"
#include "platform/ui/canvas.h"
#include "platform/ui/layout.h"

namespace app {
namespace {

App* theApp = nullptr;

constexpr TimeSpan steppedFrame{TimeSpan::TicksPerSecond / 60};
constexpr double longestFrame = 0.1;  // of the game's clock: what lasted longer wasn't play

// What fails ends only itself, never the frame.
template <class F>
void Guarded(const char* what, F&& step) {
    try {
        step();
    } catch (...) {
        LogCurrentException(what);
    }
}

std::filesystem::path ContentFolder() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
}

// Templates name each other as they lie in their folder, "effects/drop_item"; scenes are known by their whole path.
std::string TemplateFile(const std::string& path) {
    return path.starts_with("Assets/") ? path : fmt::format("Assets/GameData/{}.template", path);
}

std::unique_ptr<gfx::Device> DeviceFor(const Window* window) {
    if (window) return gfx::MakeGles(window->Handle());
    return std::make_unique<gfx::Recorder>();
}

}  // namespace

App& TheApp() { return *theApp; }

// --- Start and end

App::App(const Options& options, bool wantsPictures, Game& game)
    : game_(game),
      folder_(options.data, options.isOffscreen ? PlayersFolder::Usual::Temporary : PlayersFolder::Usual::OfTheUser),
      preferences_(folder_.Path() / "preferences.json"),
      isOffscreen_(options.isOffscreen) {
    theApp = this;
    if (!content_.Open(ContentFolder()))
        throw std::runtime_error(fmt::format("The game's content is missing in {}.", ContentFolder().string()));
    OpenKits(folder_.Path(), ContentFolder());
    Template::SetReader([this](const std::string& path) { return content_.Asset(TemplateFile(path)); });
    UseTextsOf(content_);
    audio::SetReader([this](const std::string& name) { return content_.Sound(name); });
    if (isOffscreen_)
        audio::SetOutput(std::make_unique<audio::SilentOutput>());
    else
        audio::SetOutput(std::make_unique<audio::OpenAlOutput>());

    if (!isOffscreen_ || wantsPictures) window_ = std::make_unique<Window>(isOffscreen_);
    drawing_ = std::make_unique<Drawing>(content_, DeviceFor(window_.get()));

    TheOutside().StepClock(isOffscreen_);
    passed_ = TheOutside().SinceStart().TotalSeconds();
    if (isOffscreen_) SetFocus(true);
    Guarded("the start of the game", [&] { game_.Begin(); });
}

App::~App() {
    TheFrameHandlers().TellQuit();
    EndRun();
    audio::SetOutput(nullptr);
    drawing_.reset();
    theApp = nullptr;
}

// --- Runs

void App::Restart(Task<> work) {
    if (!restart_) restart_ = std::move(work);
}

void App::EndRun() {
    ThePointers().CancelAll();
    while (!TheScenes().Loaded().empty()) Destroy(*TheScenes().Loaded().back());
    Guarded("the end of the run", [&] { game_.End(); });
    FreeDestroyed();
}

Task<> App::BeginRunAfter(Task<> work) {
    try {
        co_await work;
    } catch (const std::exception& error) {
        LogException(error, "what the restart waited for");
    }
    Guarded("the start of the game", [&] { game_.Begin(); });
}

// --- Frames

void App::PlayFrame() {
    frameBegan_ = std::chrono::steady_clock::now();
    if (isOffscreen_) TheOutside().Advance(steppedFrame);
    if (window_) window_->Hear(*this);
    const double now = TheOutside().SinceStart().TotalSeconds(), step = now - std::exchange(passed_, now);
    bool isShown = false;
    {
        Frame frame(std::min(step, longestFrame), step);
        RunHandlers(frame);
        isShown = Show();
        Guarded("the end of the frame", [&] { frame.Finish(); });
    }
    if (restart_) {
        EndRun();
        BeginRunAfter(*std::exchange(restart_, {})).LetRun();
    }
    Pace(isShown);
}

void App::RunHandlers(Frame& frame) {
    FrameHandlers& handlers = TheFrameHandlers();
    Guarded("input", [] { TheInput().BeginFrame(); });
    Guarded("first updates", [&] { handlers.RunFirstUpdates(); });
    Guarded("early updates", [&] { handlers.RunEarlyUpdates(); });
    Guarded("pointers", [] { ThePointers().Update(); });
    Guarded("updates", [&] { handlers.RunUpdates(); });
    Guarded("animations", [&] { frame.Animate(); });
    Guarded("late updates", [&] { handlers.RunLateUpdates(); });
    Guarded("layout", [] { UpdateLayouts(); });
}

// Only in a window, and only when something changed.
bool App::Show() {
    if (isOffscreen_ || !std::exchange(redrawWanted, false)) return false;
    Guarded("drawing", [&] { drawing_->Draw(); });
    drawing_->Present();
    return true;
}

gfx::Pixels App::Picture() {
    drawing_->Draw();
    return drawing_->Read();
}

// The display sets the pace where something is shown. Else the program sleeps, or hurries on offscreen, but not past
// those whom the game waits for.
void App::Pace(bool isShown) {
    const double frame = window_ ? window_->FrameSeconds() : steppedFrame.TotalSeconds();
    const std::chrono::duration<double> used = std::chrono::steady_clock::now() - frameBegan_;
    const double left = frame - used.count();
    if (left <= 0) return;
    if (isOffscreen_) {
        if (OutsideWork::IsGoingOn()) std::this_thread::sleep_for(std::chrono::duration<double>(left));
    } else if (!isShown || left > frame / 2) {
        window_->Rest(left);
    }
}

void App::SetFocus(bool hasFocus) { TheFrameHandlers().SetFocus(hasFocus); }

void App::SetPaused(bool isPaused) {
    if (std::exchange(isPaused_, isPaused) == isPaused) return;
    TheFrameHandlers().TellPause(isPaused);
    audio::Suspend(isPaused);
}

// --- The program

int Run(std::span<const char* const> arguments, Game& game) {
    const auto options = ReadOptions(arguments);
    if (!options) {
        fmt::print(stderr, "{}\n", options.error());
        return 1;
    }
    if (!options->types.empty()) return files::Write(options->types, DescribedTypesAsJson()) ? 0 : 1;
    try {
        TheOutside().Load(options->settings);
        const Steps steps(options->steps);
        App app(*options, steps.WantPictures(), game);
        if (!options->steps.empty()) return steps.Play(app) ? 0 : 1;
        while (!app.IsQuitting()) app.PlayFrame();
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        if (!options->isOffscreen) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Pondra", error.what(), nullptr);
        return 1;
    }
}

}  // namespace app
