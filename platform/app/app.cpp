#include "platform/app/app.h"

#include <openssl/crypto.h>

#include "platform/audio/openal/output.h"
#include "platform/audio/silent/silent.h"
#include "platform/base/frame.h"
#include "platform/base/heap.h"
#include "platform/base/log.h"
#include "platform/kits/phone.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/redraw.h"
#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/ui/canvas.h"
#include "platform/ui/graphic.h"
#include "platform/ui/layout.h"
#include "platform/ui/pointers.h"

namespace pond::app {
namespace {

App* theApp = nullptr;

constexpr TimeSpan steppedFrame{TimeSpan::TicksPerSecond / 60};
constexpr int quietAfter = 30;        // frames without a visible change
constexpr double longestFrame = 0.1;  // seconds that the game clock advances in a frame at most

// Logs an exception of `step`, so that it doesn't abort the frame.
template <class F>
void Guarded(const char* what, F&& step) {
    try {
        step();
    } catch (...) {
        LogCurrentException(what);
    }
}

// Scenes are named by their full path, other templates by their path in the templates folder: "effects/drop_item".
std::string TemplateFile(const std::string& path) {
    return path.starts_with("Assets/") ? path : fmt::format("Assets/GameData/{}.template", path);
}

}  // namespace

App& TheApp() {
    AssertMainThread();
    if (!theApp) throw std::logic_error("the app hasn't started yet or has already ended");
    return *theApp;
}
Content& TheContent() {
    AssertMainThread();
    static Content& empty = *new Content;
    return theApp ? theApp->GetContent() : empty;
}

// --- Start and end

App::App(const Options& options, Game& game, bool wantsPictures)
    : game_(game),
      folder_(options.data),
      preferences_(folder_.Path() / "preferences.json"),
      isOffscreen_(options.isOffscreen) {
    heap::ReturnLargeBlocks();
    // OpenSSL must not clean up at exit: other threads may still be compressing and sending while the process exits.
    OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);
    if (TheEnvironment().device.id.empty()) TheEnvironment().device.id = folder_.DeviceId();
    if (!content_.Open(options.content, folder_.Path() / "assetpack", TheEnvironment().device.version + ".0"))
        throw std::runtime_error(fmt::format("The game's content is missing in {}.", options.content.string()));
    OpenKits(folder_.Path(), options.content);
    Template::SetReader([this](const std::string& path) { return content_.Asset(TemplateFile(path)); });
    if (isOffscreen_)
        audio::SetOutput(std::make_unique<audio::SilentOutput>());
    else
        audio::SetOutput(std::make_unique<audio::OpenAlOutput>());

    const bool isSeen = !isOffscreen_ || wantsPictures;
    std::vector<std::shared_ptr<gfx::Decoding>> begun;
    for (const std::string& picture : isSeen ? game.FirstPictures() : std::vector<std::string>())
        begun.push_back(gfx::Pictures::Begin(content_, picture));
    if (isSeen) window_ = std::make_unique<Window>(options.title, isOffscreen_);
    drawing_ = std::make_unique<Drawing>(content_, window_ ? window_->Handle() : nullptr);
    for (const auto& picture : begun) drawing_->Preload(picture);
    theApp = this;  // only now, since the steps above throw if the program can't start
    if (!isOffscreen_) {
        window_->ReadDevice(TheEnvironment().device);
        FollowNetwork().RunDetached();
    }

    TheEnvironment().StepClock(isOffscreen_);
    TheEnvironment().isWatched = !isOffscreen_;
    passed_ = TheEnvironment().SinceStart().TotalSeconds();
    if (isOffscreen_) SetFocus(true);
    if (std::string link = phone::StartLink(); !link.empty()) FollowLink(std::move(link)).RunDetached();
    phone::OnLink().Add(*this, [this](const std::string& link) { FollowLink(link).RunDetached(); });
    BeginRun();
}

App::~App() {
    TheFrameHandlers().NotifyQuit();
    if (isRunning_) EndRun();
    Destroy(*this);
    audio::SetOutput(nullptr);
    Template::SetReader({});
    theApp = nullptr;
}

// --- Runs

void App::BeginRun() {
    isRunning_ = true;
    Guarded("while the run was starting", [&] { game_.Begin(); });
}

void App::EndRun() {
    isRunning_ = false;
    ThePointers().CancelAll();
    TheScenes().EndRun();
    Guarded("while the run was ending", [&] { game_.End(); });
    FreeDestroyed();
    gfx::FreeSprites();
    content_.CloseUnused();
}

void App::FreeMemory() {
    FreeDestroyed();
    FreeHiddenPictures();
    content_.CloseUnused();
    heap::Trim();
}

// Called while nothing visible changes, for work of a few milliseconds.
void App::DoIdleWork() {
    heap::Trim();
    Guarded("idle work", [&] { game_.OnIdle(); });
}

// Only applies changes, so that a list of steps can set another network.
Task<> App::FollowNetwork() {
    for (std::string last;; co_await RealSeconds(1)) {
        const std::string now = phone::Network();
        if (std::exchange(last, now) != now) TheEnvironment().SetNetwork(now);
    }
}

Task<> App::FollowLink(std::string link) {
    do {
        co_await NextFrame();
    } while (OnLink.IsEmpty());
    OnLink.Raise(link);
}

void App::Restart(Task<> work) { restartWork_.push_back(std::move(work)); }

// More work may be added while this waits.
Task<> App::BeginNextRun() {
    while (!restartWork_.empty()) {
        const Task<> work = std::move(restartWork_.back());
        restartWork_.pop_back();
        if (work.State() && work.State()->status == TaskState::Dropped) {
            LogError("A restart was waiting for a task that belonged to the previous run, which has ended");
            continue;
        }
        try {
            co_await work;
        } catch (const std::exception& error) {
            LogException(error, "in a task that a restart waited for");
        }
    }
    content_.SwitchToUpdate();
    BeginRun();
}

// --- Frames

void App::PlayFrame() {
    frameBegan_ = std::chrono::steady_clock::now();
    if (isOffscreen_)
        TheEnvironment().Advance(steppedFrame);
    else
        window_->HandleEvents(*this);

    stillFrames_ = isPaused_ || !PlayGame() ? stillFrames_ + 1 : 0;
    if (stillFrames_ == quietAfter) DoIdleWork();
    if (isRunning_ && !restartWork_.empty()) {
        EndRun();
        BeginNextRun().RunDetached();
    }
}

// Returns false if nothing visible has changed; then nothing is drawn.
bool App::PlayGame() {
    const double now = TheEnvironment().SinceStart().TotalSeconds();
    const double step = std::max(now - std::exchange(passed_, now), 0.0);  // tests may turn the clock back
    Frame frame(std::min(step, longestFrame), step);
    RunHandlers(frame);
    const bool isChanged = std::exchange(redrawWanted, false), isShown = isChanged && !isOffscreen_;
    if (isShown) Guarded("drawing", [&] { drawing_->Draw(); });
    Guarded("end of the frame", [&] { frame.Finish(); });
    if (isShown) drawing_->Present();
    return isChanged;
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

gfx::Pixels App::Picture() {
    drawing_->Draw();
    return drawing_->Read();
}

double App::FrameSeconds() const { return isOffscreen_ ? steppedFrame.TotalSeconds() : window_->FrameSeconds(); }

// Sleeps until the next frame is due, unless waiting for the display has already taken that long. While something
// moves, input doesn't end the sleep, so that the frame rate stays even; otherwise it does.
// While the game starts, there is no sleep between moving frames, since it would delay the start. Offscreen, frames run
// as fast as they can, except while the game waits for something outside.
void App::AwaitNextFrame() {
    const double early = isOffscreen_ ? 0 : 0.001;  // rather wake up early than miss the display's refresh
    const double used = std::chrono::duration<double>(std::chrono::steady_clock::now() - frameBegan_).count();
    const double left = FrameSeconds() - early - used;
    if (left <= 0 || (isOffscreen_ && !ExternalWork::IsPending())) return;
    if (!isOffscreen_ && stillFrames_ > 0)
        window_->WaitForEvent(left);
    else if (isOffscreen_ || !game_.IsStarting())
        std::this_thread::sleep_for(std::chrono::duration<double>(left));
}

void App::SetFocus(bool hasFocus) { TheFrameHandlers().SetFocus(hasFocus); }

void App::SetPaused(bool isPaused) {
    if (std::exchange(isPaused_, isPaused) == isPaused) return;
    TheFrameHandlers().NotifyPause(isPaused);
    audio::Suspend(isPaused);
    if (isPaused) DoIdleWork();  // the system may end a paused app at any time
    Redraw();
}

}  // namespace pond::app
