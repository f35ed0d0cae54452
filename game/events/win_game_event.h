// Base classes of live events' windows, which show the time left and close when it runs out.
//     windows->PushWindow("WinPicnicIntro", {event});    // its template says class = "WinGameEventInfoAbstract"
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "game/events/game_events.h"
#include "game/hud/image_spinner.h"

namespace Game::GameEvents {

class WinGameEventAbstract : public DeduzUrazod::WindowAbstract {
  public:
    // `event` may be null: the window shows no time then. Windows with more arguments call this in their own
    // Initialize.
    void Initialize(const Ref<IGameEventInfo>& event);
    const Ref<IGameEventInfo>& GameEvent() const { return event_; }
    static void Describe();

  protected:
    void OnCreated() override;
    virtual bool HasTimer() const { return bool{timerText_}; }
    virtual void OnInfoClick() {}
    virtual void OnTimeOver();  // closes in the next frame
    // While the window waits for an external service, its buttons are disabled and a spinner turns.
    void BeginWaiting() { SetWaiting(true); }
    void EndWaiting() { SetWaiting(false); }

    Ref<IGameEventInfo> event_;

  private:
    void SetWaiting(bool waits);
    void UpdateTimer(TimeSpan left);
    Task<> CloseInNextFrame();

    Ref<Object> timerPanel_;
    Ref<Text> timerText_;
    Ref<Button> btnInfo_;
    Ref<ImageSpinner> spinner_;
};

// A window with a picture of the event and a few lines of text.
class WinGameEventInfoAbstract : public WinGameEventAbstract {
  public:
    static void Describe();

  protected:
    Ref<Image> backImage_;
    Ref<Text> text_;
};

}  // namespace Game::GameEvents
