// The program, from its start to its end: it has the window, the player's folder and the content, and runs the frames.
//
// The game lies within it as a run: services and scenes. A restart in place ends the run and begins the next one, while
// the program keeps everything of its own.
#pragma once
#include <optional>

#include "platform/app/drawing.h"
#include "platform/app/options.h"
#include "platform/app/players_folder.h"
#include "platform/app/window.h"
#include "platform/base/event.h"
#include "platform/content/content.h"
#include "platform/preferences/preferences.h"

class Frame;

namespace app {

// The game that the program plays.
class Game {
  public:
    virtual ~Game() = default;
    virtual void Begin() = 0;                          // of a run: loads the first scene
    virtual void End() = 0;                            // of a run: its scenes are gone already
    virtual void OnQuietMoment() {}                    // nobody would notice a few milliseconds
    virtual bool IsStarting() const { return false; }  // nobody can play yet
    // The largest ones that the first scenes show: they are decoded while the window opens.
    virtual std::vector<std::string> FirstPictures() const { return {}; }
    // For lists of steps: in the script of the scene that is shown, or in the game's own. False, or an exception, is a
    // failure.
    virtual bool RunScript(const std::string& code, bool inScene) = 0;
};

class App final : public Owner {
  public:
    // `wantsPictures`: else nothing can be drawn offscreen. Throws std::runtime_error with a sentence for people when the
    // program can't start.
    App(const Options& options, bool wantsPictures, Game& game);
    ~App() override;

    const std::filesystem::path& DataFolder() const { return folder_.Path(); }
    Content& GetContent() { return content_; }
    Preferences& GetPreferences() { return preferences_; }
    bool IsOffscreen() const { return isOffscreen_; }  // nobody looks on

    // When this frame is over: the run ends, then the work of all who asked is awaited, then the next run begins. The
    // work must belong to somebody who outlives the run, such as this.
    void Restart(Task<> work = {});
    void Quit() { isQuitting_ = true; }
    void FreeMemory();  // of what nobody holds; pictures are read again when they are needed

    // A link that the player followed from elsewhere into the game, also the one that started it. It waits until somebody
    // listens.
    Event<std::string> OnLink;
    Task<> FollowLink(std::string link);

    // --- For whoever runs the program
    void PlayFrame();
    void AwaitNextFrame();        // sleeps until it is due
    double FrameSeconds() const;  // until the next one is due: longer when nobody has played for a while
    bool IsQuitting() const { return isQuitting_; }
    void SetFocus(bool hasFocus);
    void SetPaused(bool isPaused);  // no frame runs meanwhile
    gfx::Pixels Picture();          // of what is to be seen now
    Game& GetGame() { return game_; }

  private:
    bool PlayGame();
    bool IsWatchedIdly() const;  // somebody looks on at most
    void RunHandlers(Frame& frame);
    void UseQuietMoment();
    void BeginRun();
    void EndRun();
    Task<> BeginNextRun();

    Game& game_;
    PlayersFolder folder_;
    Preferences preferences_;
    Content content_;
    std::unique_ptr<Window> window_;  // none offscreen, unless pictures are wanted
    std::unique_ptr<Drawing> drawing_;
    const bool isOffscreen_;

    bool isRunning_ = false, isQuitting_ = false, isPaused_ = false;
    std::vector<Task<>> restartWork_;  // not empty: a restart is asked for
    double passed_ = 0;                // until the last frame
    int stillFrames_ = 0;              // since something changed that can be seen
    double touched_ = 0;               // when the last finger came
    std::chrono::steady_clock::time_point frameBegan_;
};

App& TheApp();
bool HasApp();  // tests may do without

// All of it: start, frames or steps, end. Gives the exit status.
int Run(std::span<const char* const> arguments, Game& game);

}  // namespace app
