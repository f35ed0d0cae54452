/*
 * Describes the types of links, gifts and in-app messages under names that begin with "Game.",
 * with the constructors, properties, methods and callback fields that can be reached through those
 * names. DescribeLinks is the entry point; the three functions that it calls share no state. Each
 * interface is described before the class that names it in bases().
 */
#include "game/links/game_deeplink_handler.h"
#include "platform/types/describe.h"

using namespace Game;

namespace {

void DescribeDeeplink() {
    Enumeration<DeeplinkType> type("Game.DeeplinkType");
    type.value("Unknown", DeeplinkType::Unknown);
    type.value("Gift", DeeplinkType::Gift);
    type.value("Reward", DeeplinkType::Reward);
    Class<Deeplink> c("Game.Deeplink");
    c.constructor<std::string>().optional();
    c.property("Type", &Deeplink::Type);
    c.property("IsValid", &Deeplink::IsValid);
    c.property("Data", &Deeplink::Data);
    // The leading + turns the lambda into a plain function pointer. `value` is written in both
    // cases, so a missing parameter leaves an empty string rather than old contents. Only the
    // returned flag tells a missing parameter from an empty one.
    c.method("TryGetValue", +[](const Deeplink& self, const std::string& name, std::string& value) {
        const auto found = self.GetText(name);
        value = found.value_or("");
        return found.has_value();
    });
    c.method("GetCurrencyData", &Deeplink::GetCurrencyData);
    // Works on a copy, so the link keeps its parameters. Names that the link doesn't have are
    // ignored: removing "uts" and "lt" from uts=5&gold=3 leaves gold=3.
    c.method("GetData", +[](const Deeplink& self, const std::vector<std::string>& removed) {
        Deeplink::Parameters data = self.Data();
        for (const std::string& name : removed) data.erase(name);
        return data;
    });
    c.method("ToString", &Deeplink::ToString);
}

void DescribeDeeplinkServices() {
    Class<IDeeplinkProvider> links("Game.IDeeplinkProvider");
    links.method("OneTimeInit", &IDeeplinkProvider::OneTimeInit);
    links.field("OnDeepLinkEvent", &IDeeplinkProvider::OnDeepLinkEvent);
    Class<DeeplinkProvider> provider("Game.DeeplinkProvider");
    provider.bases<IDeeplinkProvider>();
    provider.constructor<>();
    Class<IGameDeeplinkHandler> handler("Game.IGameDeeplinkHandler");
    handler.method("HandleDeeplink", &IGameDeeplinkHandler::HandleDeeplink);
    Class<GameDeeplinkHandler> implementation("Game.GameDeeplinkHandler");
    implementation.bases<IGameDeeplinkHandler>();
    using Links = std::shared_ptr<IDeeplinkProvider>;
    using Messages = std::shared_ptr<IInAppMessagesHandler>;
    // The constructor tests both pointers for null. With neither, links still arrive through
    // HandleDeeplink and from the list kept for the next run.
    implementation.constructor<const Links&, const Messages&>().optional();
}

void DescribeInAppMessages() {
    Class<IInAppEvents> source("Game.IInAppEvents");
    source.property("IsShown", &IInAppEvents::IsShown);
    source.field("OnShowAction", &IInAppEvents::OnShowAction);
    source.field("OnDismissAction", &IInAppEvents::OnDismissAction);
    source.field("OnButtonAction", &IInAppEvents::OnButtonAction);
    Class<InAppEvents> kit("Game.InAppEvents");
    kit.bases<IInAppEvents>();
    kit.constructor<>();
    Class<IInAppMessagesHandler> messages("Game.IInAppMessagesHandler");
    messages.field("OnShowAction", &IInAppMessagesHandler::OnShowAction);
    messages.field("OnDismissAction", &IInAppMessagesHandler::OnDismissAction);
    messages.field("OnButtonAction", &IInAppMessagesHandler::OnButtonAction);
    Class<InAppMessagesHandler> messagesHandler("Game.InAppMessagesHandler");
    messagesHandler.bases<IInAppMessagesHandler>();
    messagesHandler.constructor<std::shared_ptr<IInAppEvents>>().optional();
}

}  // namespace

void DescribeLinks() {
    DescribeDeeplink();
    DescribeDeeplinkServices();
    DescribeInAppMessages();
}
