/*
 * Describes analytics events and their manager to scripts. An event keeps its values as a list of
 * pairs, while scripts expect a map, so a table of functions presents such a list as one. These
 * functions take untyped pointers and cast them back to the list and key types that the TypeMaker
 * specialization declares. Lookups go through the list one by one, which keeps the order of
 * adding.
 */
#include "engine/core/analytics.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

// An event's values for scripts: a map in the order in which they were added, whose keys match in any case.
template <class T>
struct EventValues : std::vector<std::pair<std::string, T>> {};

// The casts hold only for maps of type EventValues<T> with std::string keys, so this table must be
// used with the matching Type alone.
template <class T>
struct EventValuesAsMap {
    static EventValues<T>& All(void* map) { return *static_cast<EventValues<T>*>(map); }
    static auto Place(void* map, const void* key) {
        return std::ranges::find_if(All(map), [&](const auto& value) {
            return EqualIgnoringCase(value.first, *static_cast<const std::string*>(key));
        });
    }
    static size_t Count(const void* map) { return static_cast<const EventValues<T>*>(map)->size(); }
    // The pointer leads into the vector: adding or removing an entry can invalidate it.
    static void* Find(void* map, const void* key) {
        const auto found = Place(map, key);
        return found == All(map).end() ? nullptr : &found->second;
    }
    // An existing entry is returned as it is, with its first spelling: adding "level" after
    // "Level" makes no second entry. A new one starts with T(), that is an empty string or 0.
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
    // A null key starts the walk, and a null key afterwards marks its end. Each step searches for
    // the current key again and goes one further; a key that isn't found ends the walk too.
    static void* Next(void* map, const void*& key) {
        auto next = key ? Place(map, key) : All(map).begin();
        if (key && next != All(map).end()) ++next;
        key = next == All(map).end() ? nullptr : &next->first;
        return key ? &next->second : nullptr;
    }
    // The order must match the members of MapOperations, since they are filled by position.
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

void IAnalyticsManager::Describe() {
    Enumeration<AnalyticsLogLevel> level("DeduzUrazod.Analytics.LogLevel");
    level.value("None", AnalyticsLogLevel::None);
    level.value("EventName", AnalyticsLogLevel::EventName);
    level.value("EventNameWithPayload", AnalyticsLogLevel::EventNameWithPayload);
    Class<AnalyticsEvent> event("DeduzUrazod.Analytics.AnalyticsEvent");
    event.constructor<std::string>();
    event.method(
        "AddAttribute",
        +[](AnalyticsEvent& self, const std::string& key, const std::optional<std::string>& value) -> AnalyticsEvent& {
        // Scripts may pass no value; the attribute is then still added, with an empty text.
        return self.AddAttribute(key, value.value_or(""));
    });
    event.method("AddMetric", &AnalyticsEvent::AddMetric);
    event.property("Name", &AnalyticsEvent::Name);
    // Builds a new map from the event's list, so changes that a script makes to it don't reach the
    // event. The same holds for the metrics.
    event.property("Attributes",
                   +[](const AnalyticsEvent& self) { return EventValues<std::string>{self.Attributes()}; });
    event.property("Metrics", +[](const AnalyticsEvent& self) { return EventValues<double>{self.Metrics()}; });
    Class<IAnalyticsManager> manager("DeduzUrazod.Analytics.IAnalyticsManager");
    manager
        .method("Send", +[](IAnalyticsManager& self, const AnalyticsEvent* sent) {
        // A script can pass nothing as the event. This is logged with the class of the actual
        // manager and dropped, since the next line dereferences the pointer.
        if (!sent) return LogError("{}: Event is null", ClassName(typeid(self)));
        self.Send(*sent);
    }).optional();
    manager.method("SetLogLevel", &IAnalyticsManager::SetLogLevel);
}
