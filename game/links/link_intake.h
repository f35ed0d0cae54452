// Links and messages from outside the game.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/container.h"
#include "platform/base/event.h"

namespace Game {

// Links with which the player opens the game, including the one that launched it. They are queued until it is playable.
class IDeeplinkProvider {
  public:
    virtual ~IDeeplinkProvider() = default;
    virtual void OneTimeInit() = 0;  // call when the game is playable
    Event<const std::string&> OnDeepLinkEvent;
};

class DeeplinkProvider final : public Owner, public IDeeplinkProvider {
  public:
    DeeplinkProvider();
    ~DeeplinkProvider() override;
    void OneTimeInit() override;

  private:
    void OnDeeplinkActivated(const std::string& link);

    bool isReady_ = false;
    std::vector<std::string> waiting_;  // oldest first
};

// A service that shows messages over the game. Its listener sets the callbacks.
class IInAppEvents {
  public:
    virtual ~IInAppEvents() = default;
    virtual bool IsShown() const = 0;
    Action<> OnShowAction, OnDismissAction;
    Action<const std::string&> OnButtonAction;  // receives the button's link, without its scheme
};

// The messages of `platform/kits/in_app_messages.h`.
class InAppEvents final : public Owner, public IInAppEvents {
  public:
    InAppEvents();
    bool IsShown() const override;
};

// Takes the focus from the game while a message is shown, and passes on what the player does with it.
class IInAppMessagesHandler {
  public:
    virtual ~IInAppMessagesHandler() = 0;
    Event<> OnShowAction, OnDismissAction;
    Event<const std::string&> OnButtonAction;
};

class InAppMessagesHandler final : public Owner, public IInAppMessagesHandler {
  public:
    // Replaces the callbacks of `source`. If that is null, the events are never raised.
    explicit InAppMessagesHandler(std::shared_ptr<IInAppEvents> source);

  private:
    void OnMessageShow();
    void OnMessageDismiss();

    const std::shared_ptr<IInAppEvents> source_;
    int shown_ = 0;  // messages for which this run has lost the focus
};

}  // namespace Game
