/*
 * Makes the engine's core types known to scripts under their full names. DescribeCore() is the
 * entry: it calls the description functions that classes bring along and the local ones for types
 * that have none. Events are the special case, because templates can't be described as such:
 * concrete classes with Value arguments stand for them, and one template describes the members
 * they share. The names are what scripts and the container look up, so they must stay as they are
 * even if a C++ class is renamed.
 */
#include "engine/core/analytics.h"
#include "engine/core/app_global.h"
#include "engine/core/app_main.h"
#include "engine/core/app_paths.h"
#include "engine/core/configuration.h"
#include "engine/core/container.h"
#include "engine/core/coroutine_starter.h"
#include "engine/core/events.h"
#include "engine/core/handlers_holder.h"
#include "engine/core/loading_screens.h"
#include "engine/core/message_boxes.h"
#include "engine/core/multiple_events_handler.h"
#include "engine/core/native_plugin.h"
#include "engine/core/tavro_random.h"
#include "engine/core/utils.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

// Events that scripts create for others. A listener can ignore arguments that it doesn't need. Errors name the event by
// its C++ class, hence the names that scripts know.
struct TavroEvent : Events::TavroEvent<Value, Value, Value, Value, Value> {};
struct TavroEventThreadSafe final : TavroEvent {};  // the same, since scripts run on one thread
// Carries two values, where the repeatable events above carry five.
struct TavroOneTimeEvent final : Events::TavroOneTimeEvent<Value, Value> {};

// Works for any event class with these members. The description belongs to E itself, so each of
// the script events needs its own call, even the one derived from another.
template <class E>
void DescribeScriptEvent(Class<E>& c) {
    // A script may leave out the last argument, which then counts as false. The plus sign turns
    // the lambda into a plain function pointer, so it can be registered under two names.
    const auto remove = +[](E& event, const typename E::Listener& listener, std::optional<bool> skipCheck) {
        event.RemoveListener(listener, skipCheck.value_or(false));
    };
    c.template constructor<>();
    c.property("IsEmpty", &E::IsEmpty);
    // Short and long names lead to the same function, here and for removal; scripts may mix them.
    c.method("Add", &E::AddListener);
    c.method("AddListener", &E::AddListener);
    c.method("Remove", remove);
    c.method("RemoveListener", remove);
    c.method("RemoveAllListeners", &E::RemoveAllListeners);
    c.method("Invoke", &E::Invoke).optional();
}

void DescribeEvents() {
    Class<TavroEvent> event("DeduzUrazod.Events.TavroEvent");
    DescribeScriptEvent(event);
    Class<TavroEventThreadSafe> safe("DeduzUrazod.Events.TavroEventThreadSafe");
    DescribeScriptEvent(safe);
    Class<TavroOneTimeEvent> once("DeduzUrazod.Events.TavroOneTimeEvent");
    DescribeScriptEvent(once);
    // Only the one-time event remembers that it was fired, so these two members are added here and
    // not in the shared template.
    once.property("Fired", &TavroOneTimeEvent::Fired);
    once.method("Reset", &TavroOneTimeEvent::Reset);
}

void DescribeMultipleEventsHandler() {
    Class<MultipleEventsHandler> several("DeduzUrazod.MultipleEventsHandler");
    // The action given here is the one that scripts can also trigger by hand with
    // InvokeFinishAction.
    several.constructor<Action<>>();
    several.method("Begin", &MultipleEventsHandler::Begin);
    several.method("End", &MultipleEventsHandler::End);
    // Fits any callback with up to two arguments.
    several.method("AddEvent", &MultipleEventsHandler::AddEvent<Value, Value>);
    several.method("InvokeFinishAction", &MultipleEventsHandler::InvokeFinishAction);
}

// Both types are interfaces and get no constructor: scripts can't create them, but fetch the
// registered service. Container.Get("DeduzUrazod.IAppMain") compares its argument with the name
// given here, so a different spelling here would make that lookup fail.
void DescribeApp() {
    Class<IAppMain> main("DeduzUrazod.IAppMain");
    main.property("Version", &IAppMain::Version);
    main.property("PreviousVersion", &IAppMain::PreviousVersion);
    main.property("AppInitialized", &IAppMain::AppInitialized);
    main.property("LogBackupComplete", &IAppMain::LogBackupComplete);
    main.method("SetSendLogsFlag", &IAppMain::SetSendLogsFlag);
    // The events are handed out as properties, so a script first reads the event and then adds its
    // listener to it.
    main.property("OnUpdateEvent", &IAppMain::OnUpdateEvent);
    main.property("OnApplicationFocusEvent", &IAppMain::OnApplicationFocusEvent);
    main.property("OnApplicationPauseEvent", &IAppMain::OnApplicationPauseEvent);
    main.property("OnApplicationPauseUnsafeEvent", &IAppMain::OnApplicationPauseUnsafeEvent);
    main.property("OnApplicationQuitEvent", &IAppMain::OnApplicationQuitEvent);
    main.property("OnDestroyEvent", &IAppMain::OnDestroyEvent);
    main.property("OnGameInitializedEvent", &IAppMain::OnGameInitializedEvent);
    Class<IConfiguration> configuration("DeduzUrazod.IConfiguration");
    configuration.property("GoogleInappBillingKey", &IConfiguration::GoogleInappBillingKey);
    configuration.property("IOSAppStoreID", &IConfiguration::IOSAppStoreID);
}

// Members for Android and for iOS sit side by side in one interface, so scripts see the same names
// on both platforms.
void DescribeNativePlugin() {
    Class<INativePlugin> phone("DeduzUrazod.INativePlugin");
    phone.property("AndroidSdk", &INativePlugin::AndroidSdk);
    phone.property("FreeFileSystemSizeInBytes", &INativePlugin::FreeFileSystemSizeInBytes);
    phone.method("OpenApplicationPageInStore", &INativePlugin::OpenApplicationPageInStore);
    phone.method("ShowFatalErrorDialog", &INativePlugin::ShowFatalErrorDialog).optional();
    phone.property("IosShouldShowConsentPopup", &INativePlugin::IosShouldShowConsentPopup);
    phone.property("IosCanShowAdvancedRateUs", &INativePlugin::IosCanShowAdvancedRateUs);
    phone.method("IosShowAdvancedRateUs", &INativePlugin::IosShowAdvancedRateUs);
}

}  // namespace

// A new type for scripts needs its call here. Types with a Describe function of their own are
// called directly; the helpers above serve the rest.
void DescribeCore() {
    IAnalyticsManager::Describe();
    DescribeEvents();
    AppGlobal::Describe();
    AppPaths::DescribeAppPaths();
    Container::Describe();
    CoroutineStarter::Describe();
    HandlersHolder::Describe();
    ILoadingScreen::Describe();
    IMessageBox::Describe();
    TavroRandom::Describe();
    Utils::DescribeUtils();
    DescribeMultipleEventsHandler();
    DescribeApp();
    DescribeNativePlugin();
}
