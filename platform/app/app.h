// The application: owns the window, the player's folder and the content, and runs the frames.
//
// The game exists within it as a run: its services and scenes. A restart in place ends the run and begins the next one,
// but keeps everything that the application owns.
#pragma once
#include <chrono>
#include <filesystem>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "platform/app/drawing.h"
#include "platform/app/options.h"
#include "platform/app/players_folder.h"
#include "platform/app/window.h"
#include "platform/base/event.h"
#include "platform/content/content.h"
#include "platform/preferences/preferences.h"

namespace pond {
class Frame;
}

namespace pond::app {

// The game, as the application sees it.
class Game {
  public:
    virtual ~Game() = default;
    virtual void Begin() = 0;                          // begins a run: loads the first scene
    virtual void End() = 0;                            // ends a run, whose scenes are destroyed already
    virtual void OnIdle() {}                           // a good moment for work of a few milliseconds
    virtual bool IsStarting() const { return false; }  // the player can't do anything yet
    // Names of the largest pictures in the first scenes, which are decoded while the window opens.
    virtual std::vector<std::string> FirstPictures() const { return {}; }
    // Names of the hosts without which the program doesn't start. An empty text in the settings file counts as a host.
    virtual std::vector<std::string> Hosts() const { return {}; }
    // These run Lua code for a list of steps: in the game's own script, or in that of the current scene. The step fails
    // if they return false or throw an exception.
    virtual bool RunScript(const std::string& code) = 0;
    virtual bool RunSceneScript(const std::string& code) { return false; }
};

class App final : public Owner {
  public:
    // Offscreen, pictures can only be drawn with `wantsPictures`. Throws std::runtime_error with a message for the user
    // if the program can't start.
    App(const Options& options, Game& game, bool wantsPictures = false);
    ~App() override;

    const std::filesystem::path& DataFolder() const { return folder_.Path(); }
    Content& GetContent() { return content_; }
    Preferences& GetPreferences() { return preferences_; }
    bool IsOffscreen() const { return isOffscreen_; }  // there is no visible window

    // At the end of this frame, ends the run, awaits the work of all who called this, then begins the next run. The
    // work must belong to an owner that outlives the run, such as this object.
    void Restart(Task<> work = {});
    void Quit() { isQuitting_ = true; }
    void FreeMemory();  // only what isn't in use; pictures are loaded again when needed

    // A link into the game that the player has followed elsewhere, possibly the one that started the game. It is held
    // back until there is a listener.
    Event<std::string> OnLink;
    Task<> FollowLink(std::string link);

    // --- For the main loop
    void PlayFrame();
    void AwaitNextFrame();        // sleeps until the next frame is due
    double FrameSeconds() const;  // duration of a frame
    bool IsQuitting() const { return isQuitting_; }
    void SetFocus(bool hasFocus);
    void SetPaused(bool isPaused);  // no frames run while paused
    gfx::Pixels Picture();          // a screenshot
    Game& GetGame() { return game_; }

  private:
    bool PlayGame();
    void RunHandlers(Frame& frame);
    void DoIdleWork();
    Task<> FollowNetwork();
    void BeginRun();
    void EndRun();
    Task<> BeginNextRun();

    Game& game_;
    PlayersFolder folder_;
    Preferences preferences_;
    Content content_;
    std::unique_ptr<Window> window_;  // null offscreen, unless pictures are needed
    std::unique_ptr<Drawing> drawing_;
    const bool isOffscreen_;

    bool isRunning_ = false, isQuitting_ = false, isPaused_ = false;
    std::vector<Task<>> restartWork_;  // not empty if a restart was requested
    double passed_ = 0;                // seconds from the start to the last frame
    int stillFrames_ = 0;              // since the last visible change
    std::chrono::steady_clock::time_point frameBegan_;
};

App& TheApp();
Content& TheContent();  // the app's content; empty while there is no app

// Runs the whole program: the start, frames or a list of steps, the end. Returns the exit status. The name is the title
// of the window; in lower case, it is the name of the player's default folder.
int Run(const std::string& name, std::span<const char* const> arguments, Game& game);

}  // namespace pond::app
