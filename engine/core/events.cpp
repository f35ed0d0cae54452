#include "engine/core/events.h"

#include <fmt/format.h>

#include "platform/base/log.h"

namespace DeduzUrazod::Events {

void LogEventError(const std::type_info& event, size_t arguments, std::string_view message, const AnyAction* listener) {
    std::string name = ClassName(event);
    // A class derived from an event is logged by its own name; a template gets the number of its arguments appended.
    if (arguments > 0 && Demangled(event.name()).ends_with('>')) name += fmt::format("`{}", arguments);
    if (!listener) return pond::LogError("{}: {}", name, message);
    const CallTarget& target = *listener->Target();
    pond::LogError("{}: {} {} {}", name, message, target.TargetText(), target.MethodText());
}

}  // namespace DeduzUrazod::Events
