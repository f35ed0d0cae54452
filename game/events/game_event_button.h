// The way into a live event: a button that is there while the event of its name is on.
//     press{ "btnPicnic", GameEventButton{ eventName = "event_picnic", button = "." } }
// Its object may be hidden in the template: it looks for the event as soon as it is made.
#pragma once
#include "game/events/game_events.h"
#include "platform/ui/controls.h"

namespace Game::GameEvents {

class GameEventButton : public Component {
  public:
    const std::shared_ptr<IGameEventInfo>& EventInfo() const { return event_; }
    const std::string& EventName() const { return eventName_; }
    void SetVisibility(bool visible);  // the wish of who owns it; without an event it is hidden anyway
    bool UpdateEvent();                // looks for the event again; whether there is one
    static void Describe();

  protected:
    void OnCreated() override;
    virtual bool IsEventProper(const IGameEventInfo& event) const { return event.Name() == eventName_; }
    virtual void OnEventChanged() {}  // another one, or none any more
    virtual void SetActive(bool active) { Host().SetActive(active); }
    virtual void OnClick();

  private:
    void Assign(std::shared_ptr<IGameEventInfo> event);
    void Listen(bool listens);
    void OnFinish(IGameEventInfo&, bool) { Assign(nullptr); }
    void OnTimeOver() { Assign(nullptr); }
    void UpdateTimer(TimeSpan left);

    std::string eventName_;
    Ref<Button> button_;
    Ref<Object> timerGo_;  // may be missing: it shows no time then
    Ref<Text> timerText_;
    std::shared_ptr<IGameEventInfo> event_;
    bool isWished_ = true;
};

// With a line that tells how far the player has come.
class GameEventButtonWithInfo : public GameEventButton {
  public:
    static void Describe();

  protected:
    void OnEventChanged() override;
    virtual void UpdateInfo() = 0;  // there is an event
    void ShowProgress(int64_t value, int64_t most);

    Ref<Text> infoText_;
};

}  // namespace Game::GameEvents
