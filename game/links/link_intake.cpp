#include "game/links/link_intake.h"

#include "engine/logging/logger.h"
#include "engine/scenes/scenes_manager.h"
#include "platform/app/app.h"
#include "platform/kits/in_app_messages.h"

namespace Game {
namespace {

using namespace DeduzUrazod;
const VortaLog log = LogManager::GetLogger("DeeplinkProvider");

}  // namespace

DeeplinkProvider::DeeplinkProvider() { app::TheApp().OnLink.Add(*this, &DeeplinkProvider::OnDeeplinkActivated); }

// The run may end before the game is playable. The next one then gets the links.
DeeplinkProvider::~DeeplinkProvider() {
    for (const std::string& link : waiting_) app::TheApp().FollowLink(link).RunDetached();
}

void DeeplinkProvider::OnDeeplinkActivated(const std::string& link) {
    if (link.empty()) return log.Info("Deeplink is empty or null");
    log.Info(isReady_ ? link : "Enqueue " + link);
    if (isReady_)
        OnDeepLinkEvent.Raise(link);
    else
        waiting_.push_back(link);
}

void DeeplinkProvider::OneTimeInit() {
    if (std::exchange(isReady_, true)) return;
    for (const std::string& link : std::exchange(waiting_, {})) OnDeeplinkActivated(link);
}

IInAppMessagesHandler::~IInAppMessagesHandler() = default;

InAppMessagesHandler::InAppMessagesHandler() {
    in_app_messages::OnShow().Add(*this, [this] {
        isShown_ = true;
        Container::Get<IScenesManager>()->PushToLostFocus();
        OnShowAction.Raise();
    });
    in_app_messages::OnButton().Add(*this, [this](const std::string& link) { OnButtonAction.Raise(link); });
    in_app_messages::OnDismiss().Add(*this, [this] {
        if (std::exchange(isShown_, false)) Container::Get<IScenesManager>()->PopFromLostFocus();
        OnDismissAction.Raise();
    });
}

}  // namespace Game
