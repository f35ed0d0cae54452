// Windows of live events: they show how much time is left, and close when it is over.
//     windows->PushWindow("WinPicnicIntro", {event});    // its template says class = "WinGameEventInfoAbstract"
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "game/events/game_events.h"
#include "game/hud/image_spinner.h"

namespace Game::GameEvents {

class WinGameEventAbstract : public DeduzUrazod::WindowAbstract {
  public:
    // Without an event it only tells. A window that takes more calls this in its own Initialize.
    void Initialize(const Ref<IGameEventInfo>& event);
    const Ref<IGameEventInfo>& GameEvent() const { return event_; }
    static void Describe();

  protected:
    void OnCreated() override;
    virtual bool HasTimer() const { return bool{timerText_}; }
    virtual void OnInfoClick() {}
    virtual void OnTimeOver();  // closes in the next frame
    // While it waits for an outside service its buttons rest and a wheel turns.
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

// With a picture of the event and a few lines.
class WinGameEventInfoAbstract : public WinGameEventAbstract {
  public:
    static void Describe();

  protected:
    Ref<Image> backImage_;
    Ref<Text> text_;
};

}  // namespace Game::GameEvents
