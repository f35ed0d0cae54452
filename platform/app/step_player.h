// Plays lists of steps through the same interfaces that real input and system events use.
#pragma once
#include <map>
#include <string>
#include <string_view>

#include "platform/app/app.h"
#include "platform/app/steps.h"
#include "platform/outside/environment.h"

namespace pond::app {

// The step handlers share one signature, so that a Method can point to any of them. Each takes its
// arguments from Words in reading order, and the finger's position and the pause state carry over
// from one step to the next.
class StepPlayer {
  public:
    // Keeps only a reference, so the App must outlive the player.
    explicit StepPlayer(App& app) : app_(app) {}
    // Throws std::runtime_error with the reason if the step fails.
    void Play(const Step& step);

  private:
    using Method = void (StepPlayer::*)(Words& words);
    // The keys are views that don't own their text, so it must live as long as the map.
    static const std::map<std::string_view, Method>& Methods();

    // NextNumber() throws on a missing or malformed number before any waiting starts.
    void Wait(Words& words) { WaitSeconds(words.NextNumber()); }
    void Skip(Words& words);
    void Until(Words& words);

    void Tap(Words& words) { TapAt(Target(words.Next())); }
    void Drag(Words& words);
    void Press(Words& words) { PressAt(PixelOf(words.Next())); }
    void Move(Words& words) { MoveTo(PixelOf(words.Next())); }
    void Release(Words&) { ReleaseFinger(); }
    void PlayAtRandom(Words& words);
    void PressKey(Words& words);
    void Type(Words& words);

    void Expect(Words& words);
    void ExpectAbsent(Words& words);
    void ExpectText(Words& words);
    void RunScript(Words& words);
    void RunSceneScript(Words& words);
    void Repeat(Words& words);

    // The assignment stores the state and passes the same value on. Window calls SetPaused()
    // without changing isPaused_, so the flag holds only what steps have asked for.
    void Pause(Words&) { app_.SetPaused(isPaused_ = true); }
    void Resume(Words&) { app_.SetPaused(isPaused_ = false); }
    void Focus(Words&) { app_.SetFocus(true); }
    void LoseFocus(Words&) { app_.SetFocus(false); }
    // Takes one word; a name with spaces needs quotes.
    void ChangeNetwork(Words& words) { TheEnvironment().SetNetwork(words.Next()); }
    void FollowLink(Words& words);
    void SimulateLowMemory(Words& words);
    void ChangeScreen(Words& words);
    void Restart(Words& words);

    void TakeScreenshot(Words& words);
    void Film(Words& words);

    void RunFrames(int count);
    void WaitSeconds(double seconds);
    static Vector2 PixelOf(const std::string& name);
    static Vector2 Target(const std::string& name);
    void PressAt(Vector2 pixel);
    void MoveTo(Vector2 pixel);
    void ReleaseFinger();
    void TapAt(Vector2 pixel);
    void LeaveGame(TimeSpan time);
    void UseSecondFinger(Vector2 position, Vector2 target);

    App& app_;
    Vector2 finger_;  // its current or last position
    bool isPaused_ = false;
    bool isHurried_ = false;  // for a thousand taps and drags a minute
};

}  // namespace pond::app
