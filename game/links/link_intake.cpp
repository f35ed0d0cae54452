/*
 * Brings links and in-app messages from the platform into the game's events. Links queue in
 * waiting_ until OneTimeInit is called, and pass straight through afterwards. Messages go from
 * InAppEvents to InAppMessagesHandler, which also moves the focus.
 */
#include "game/links/link_intake.h"

#include "engine/logging/logger.h"
#include "engine/scenes/scenes_manager.h"
#include "platform/app/app.h"
#include "platform/kits/in_app_messages.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("DeeplinkProvider");

}  // namespace

DeeplinkProvider::DeeplinkProvider() { app::TheApp().OnLink.Add(*this, &DeeplinkProvider::OnDeeplinkActivated); }

// The run may end before the game is playable. The next one then gets the links.
DeeplinkProvider::~DeeplinkProvider() {
    for (const std::string& link : waiting_) app::TheApp().FollowLink(link).RunDetached();
}

void DeeplinkProvider::OnDeeplinkActivated(const std::string& link) {
    if (link.empty()) return log.Info("Deeplink is empty or null");
    log.Info("{}{}", isReady_ ? "" : "Enqueue ", link);
    if (isReady_)
        OnDeepLinkEvent.Raise(link);
    else
        waiting_.push_back(link);
}

void DeeplinkProvider::OneTimeInit() {
    // isReady_ must be set before the queue is replayed, or OnDeeplinkActivated would queue the
    // links again. Further calls do nothing.
    if (std::exchange(isReady_, true)) return;
    for (const std::string& link : std::exchange(waiting_, {})) OnDeeplinkActivated(link);
}

InAppEvents::InAppEvents() {
    // The lambdas read the callbacks only when a message event arrives, so these may be set after
    // construction.
    in_app_messages::OnShow().Add(*this, [this] { OnShowAction(); });
    in_app_messages::OnButton().Add(*this, [this](const std::string& link) { OnButtonAction(link); });
    in_app_messages::OnDismiss().Add(*this, [this] { OnDismissAction(); });
}

bool InAppEvents::IsShown() const { return in_app_messages::IsShown(); }

// Pure virtual, but the destructors of derived classes still call it, so it needs a body.
IInAppMessagesHandler::~IInAppMessagesHandler() = default;

InAppMessagesHandler::InAppMessagesHandler(std::shared_ptr<IInAppEvents> source) : source_(std::move(source)) {
    if (!source_) {
        LogError("InAppMessagesHandler.Initialize: listener is null");
        return;
    }
    source_->OnShowAction = {*this, &InAppMessagesHandler::OnMessageShow};
    source_->OnDismissAction = {*this, &InAppMessagesHandler::OnMessageDismiss};
    source_->OnButtonAction = {*this, [this](const std::string& link) { OnButtonAction.Raise(link); }};
}

void InAppMessagesHandler::OnMessageShow() {
    ++shown_;
    Container::Get<IScenesManager>()->PushToLostFocus();
    OnShowAction.Raise();
}

void InAppMessagesHandler::OnMessageDismiss() {
    // A dismissal without a counted show leaves the focus alone, so pops never outnumber pushes.
    // The event is raised anyway.
    if (shown_ > 0) {
        --shown_;
        Container::Get<IScenesManager>()->PopFromLostFocus();
    }
    OnDismissAction.Raise();
}

}  // namespace Game
