// Links and messages from outside the game.
#pragma once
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

// Messages that a service shows over the game, which loses the focus meanwhile.
class IInAppMessagesHandler {
  public:
    virtual ~IInAppMessagesHandler() = 0;
    Event<> OnShowAction, OnDismissAction;
    Event<const std::string&> OnButtonAction;  // receives the button's link, without its scheme
};

class InAppMessagesHandler final : public Owner, public IInAppMessagesHandler {
  public:
    InAppMessagesHandler();

  private:
    bool isShown_ = false;  // by this run, which has lost the focus for it
};

}  // namespace Game
