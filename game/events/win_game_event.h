// Base classes of live events' windows, which show the time left and close when it runs out.
//     windows->PushWindow("WinCloverIntro", {event});    // its template says class = "WinGameEventInfoAbstract"
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "game/events/game_events.h"
#include "game/hud/image_spinner.h"

namespace Game::GameEvents {

class WinGameEventAbstract : public WindowAbstract {
  public:
    // Without an event (null), the window shows no time. Derived windows with an Initialize of their own must call this
    // one.
    void Initialize(const Ref<IGameEventInfo>& event);
    const Ref<IGameEventInfo>& GameEvent() const { return event_; }
    static void Describe();

  protected:
    void OnCreated() override;
    virtual bool HasTimer() const { return bool{timerText_}; }
    virtual void OnInfoClick() {}
    virtual void OnTimeOver();  // closes in the next frame
    // To be called around waiting for an external service: disables the buttons and shows a spinner.
    void BeginWaiting() { SetWaiting(true); }
    void EndWaiting() { SetWaiting(false); }

    Ref<IGameEventInfo> event_;
    Ref<Button> btnInfo_;

  private:
    void SetWaiting(bool isWaiting);
    void UpdateTimer(TimeSpan remaining);
    Task<> CloseInNextFrame();

    Ref<Object> timerPanel_;
    Ref<Text> timerText_;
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
