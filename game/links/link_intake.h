// Links and messages from outside the game.
#pragma once
#include "engine/core/container.h"
#include "platform/base/event.h"

namespace Game {

// Links that the player follows into the game, also the one that started it. They wait until the game can be played.
class IDeeplinkProvider {
  public:
    virtual ~IDeeplinkProvider() = default;
    virtual void OneTimeInit() = 0;  // now it can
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

// Messages that a service shows over the game, which stands still meanwhile.
class IInAppMessagesHandler {
  public:
    virtual ~IInAppMessagesHandler() = 0;
    Event<> OnShowAction, OnDismissAction;
    Event<const std::string&> OnButtonAction;  // with the button's link, without its scheme
};

class InAppMessagesHandler final : public Owner, public IInAppMessagesHandler {
  public:
    InAppMessagesHandler();

  private:
    bool isShown_ = false;  // since this run began: only then it has taken the focus
};

}  // namespace Game
