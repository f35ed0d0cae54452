#include "game/links/game_deeplink_handler.h"
#include "platform/types/describe.h"

void DescribeLinks() {
    using namespace Game;
    Class<IDeeplinkProvider> links("Game.IDeeplinkProvider");
    links.method("OneTimeInit", &IDeeplinkProvider::OneTimeInit);
    links.field("OnDeepLinkEvent", &IDeeplinkProvider::OnDeepLinkEvent);
    Class<DeeplinkProvider> provider("Game.DeeplinkProvider");
    provider.bases<IDeeplinkProvider>();
    provider.constructor<>();
    Class<IInAppMessagesHandler> messages("Game.IInAppMessagesHandler");
    messages.field("OnShowAction", &IInAppMessagesHandler::OnShowAction);
    messages.field("OnDismissAction", &IInAppMessagesHandler::OnDismissAction);
    messages.field("OnButtonAction", &IInAppMessagesHandler::OnButtonAction);
    Class<InAppMessagesHandler> messagesHandler("Game.InAppMessagesHandler");
    messagesHandler.bases<IInAppMessagesHandler>();
    messagesHandler.constructor<>();
    Class<IGameDeeplinkHandler> handler("Game.IGameDeeplinkHandler");
    handler.method("HandleDeeplink", &IGameDeeplinkHandler::HandleDeeplink);
    Class<GameDeeplinkHandler> implementation("Game.GameDeeplinkHandler");
    implementation.bases<IGameDeeplinkHandler>();
    using Links = std::shared_ptr<IDeeplinkProvider>;
    using Messages = std::shared_ptr<IInAppMessagesHandler>;
    implementation.constructor<const Links&, const Messages&>().optional();
}
