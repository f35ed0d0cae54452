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
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

// An event's values for scripts: a map in the order in which they were added, whose keys match in any case.
template <class T>
struct EventValues : std::vector<std::pair<std::string, T>> {};

template <class T>
struct EventValuesAsMap {
    static EventValues<T>& All(void* map) { return *static_cast<EventValues<T>*>(map); }
    static auto Place(void* map, const void* key) {
        return std::ranges::find_if(All(map), [&](const auto& value) {
            return EqualIgnoringCase(value.first, *static_cast<const std::string*>(key));
        });
    }
    static size_t Count(const void* map) { return static_cast<const EventValues<T>*>(map)->size(); }
    static void* Find(void* map, const void* key) {
        const auto found = Place(map, key);
        return found == All(map).end() ? nullptr : &found->second;
    }
    static void* Add(void* map, const void* key) {
        if (void* found = Find(map, key)) return found;
        return &All(map).emplace_back(*static_cast<const std::string*>(key), T()).second;
    }
    static bool Remove(void* map, const void* key) {
        const auto found = Place(map, key);
        if (found == All(map).end()) return false;
        All(map).erase(found);
        return true;
    }
    static void Clear(void* map) { All(map).clear(); }
    static void* Next(void* map, const void*& key) {
        auto next = key ? Place(map, key) : All(map).begin();
        if (key && next != All(map).end()) ++next;
        key = next == All(map).end() ? nullptr : &next->first;
        return key ? &next->second : nullptr;
    }
    static constexpr MapOperations all{Count, Find, Add, Remove, Clear, Next};
};

}  // namespace

template <class T>
struct pond::TypeMaker<EventValues<T>> {
    static constexpr Type initial{.kind = Kind::Map,
                                  .size = sizeof(EventValues<T>),
                                  .element = &typeOf<T>,
                                  .key = &typeOf<std::string>,
                                  .handling = &HandlingOf<EventValues<T>>::all,
                                  .map = &EventValuesAsMap<T>::all};
};

namespace {

// Events that scripts create for others. A listener can ignore arguments that it doesn't need.
struct ScriptEvent final : Events::TavroEvent<Value, Value, Value, Value, Value> {};
struct ScriptOneTimeEvent final : Events::TavroOneTimeEvent<Value, Value> {};

template <class E>
void DescribeScriptEvent(Class<E>& c) {
    const auto remove = +[](E& event, const typename E::Listener& listener, std::optional<bool> skipCheck) {
        event.RemoveListener(listener, skipCheck.value_or(false));
    };
    c.template constructor<>();
    c.property("IsEmpty", &E::IsEmpty);
    c.method("Add", &E::AddListener);
    c.method("AddListener", &E::AddListener);
    c.method("Remove", remove);
    c.method("RemoveListener", remove);
    c.method("RemoveAllListeners", &E::RemoveAllListeners);
    c.method("Invoke", &E::Invoke).optional();
}

void DescribeEvents() {
    Class<ScriptEvent> event("DeduzUrazod.Events.TavroEvent");
    DescribeScriptEvent(event);
    Class<ScriptOneTimeEvent> once("DeduzUrazod.Events.TavroOneTimeEvent");
    DescribeScriptEvent(once);
    once.property("Fired", &ScriptOneTimeEvent::Fired);
    once.method("Reset", &ScriptOneTimeEvent::Reset);
}

void DescribeAnalyticsManager() {
    Enumeration<AnalyticsLogLevel> level("DeduzUrazod.Analytics.LogLevel");
    level.value("None", AnalyticsLogLevel::None);
    level.value("EventName", AnalyticsLogLevel::EventName);
    level.value("EventNameWithPayload", AnalyticsLogLevel::EventNameWithPayload);
    Class<AnalyticsEvent> event("DeduzUrazod.Analytics.AnalyticsEvent");
    event.constructor<std::string>();
    event.method(
        "AddAttribute",
        +[](AnalyticsEvent& self, const std::string& key, const std::optional<std::string>& value) -> AnalyticsEvent& {
        return self.AddAttribute(key, value.value_or(""));
    });
    event.method("AddMetric", &AnalyticsEvent::AddMetric);
    event.property("Name", &AnalyticsEvent::Name);
    event.property("Attributes",
                   +[](const AnalyticsEvent& self) { return EventValues<std::string>{self.Attributes()}; });
    event.property("Metrics", +[](const AnalyticsEvent& self) { return EventValues<double>{self.Metrics()}; });
    Class<IAnalyticsManager> manager("DeduzUrazod.Analytics.IAnalyticsManager");
    manager
        .method("Send", +[](IAnalyticsManager& self, const AnalyticsEvent* sent) {
        if (!sent) return LogError(ClassName(typeid(self)) + ": Event is null");
        self.Send(*sent);
    }).optional();
    manager.method("SetLogLevel", &IAnalyticsManager::SetLogLevel);
}

void DescribeMultipleEventsHandler() {
    Class<MultipleEventsHandler> several("DeduzUrazod.MultipleEventsHandler");
    several.constructor<Action<>>();
    several.method("Begin", &MultipleEventsHandler::Begin);
    several.method("End", &MultipleEventsHandler::End);
    // Fits any callback with up to two arguments.
    several.method("AddEvent", &MultipleEventsHandler::AddEvent<Value, Value>);
    several.method("InvokeFinishAction", &MultipleEventsHandler::InvokeFinishAction);
}

void DescribeApp() {
    Class<IAppMain> main("DeduzUrazod.IAppMain");
    main.property("Version", &IAppMain::Version);
    main.property("PreviousVersion", &IAppMain::PreviousVersion);
    main.property("AppInitialized", &IAppMain::AppInitialized);
    main.property("LogBackupComplete", &IAppMain::LogBackupComplete);
    main.method("SetSendLogsFlag", &IAppMain::SetSendLogsFlag);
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

void DescribeCore() {
    DescribeAnalyticsManager();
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
