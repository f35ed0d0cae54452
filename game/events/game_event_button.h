// Leads into a live event: a button that is visible while the event named `eventName` is active.
//     press{ "btnClover", GameEventButton{ eventName = "event_clover", button = "." } }
// Its object may be hidden in the template: the event is looked up on creation anyway.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "game/events/game_events.h"
#include "platform/ui/controls.h"

namespace Game::GameEvents {

class GameEventButton : public Component {
  public:
    const std::shared_ptr<IGameEventInfo>& EventInfo() const { return event_; }
    const std::string& EventName() const { return eventName_; }
    void SetVisibility(bool visible);  // if false, hides the button even while the event is active
    bool UpdateEvent();                // looks up the event again; returns whether there is one
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEnabled() override;
    virtual bool IsMatchingEvent(const IGameEventInfo& event) const { return event.Name() == eventName_; }
    // For buttons that only suit one class: the content may have given the name to an event of another kind.
    template <class T>
    bool IsMatching(const IGameEventInfo& event) const {
        return event.Name() == eventName_ && dynamic_cast<const T*>(&event);
    }
    virtual void OnEventChanged() {}  // called when EventInfo() has become another event, or null
    virtual void UpdateInfo() {}      // shows the player's progress; only called while there is an event
    virtual void SetActive(bool active) { Host().SetActive(active); }
    virtual void OnClick();

  private:
    void Assign(std::shared_ptr<IGameEventInfo> event);
    void Listen(bool listens);
    void OnFinish(IGameEventInfo&, bool) { Assign(nullptr); }
    void OnTimeOver() { Assign(nullptr); }
    void UpdateTimer(TimeSpan remaining);

    std::string eventName_;
    Ref<Button> button_;   // null if only the time is shown
    Ref<Object> timerGo_;  // null if the button shows no time
    Ref<Text> timerText_;
    std::shared_ptr<IGameEventInfo> event_;
    bool isRequested_ = true;
};

// A button with a line of text for the player's progress.
class GameEventButtonWithInfo : public GameEventButton {
  public:
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnEventChanged() override;
    void UpdateInfo() override = 0;
    void ShowProgress(int64_t value, int64_t maximum);

    Ref<Text> infoText_;
};

}  // namespace Game::GameEvents
