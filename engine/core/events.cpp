#include "engine/core/events.h"

#include "platform/base/format.h"
#include "platform/base/log.h"

namespace DeduzUrazod::Events {

void LogEventError(const std::type_info& event, size_t arguments, std::string_view message, const AnyAction* listener) {
    std::string name = ClassName(event);
    // A class derived from an event is logged by its own name; a template gets the number of its arguments appended.
    if (arguments > 0 && Demangled(event.name()).ends_with('>')) name += Format("`{0}", arguments);
    if (!listener) return ::LogError(Format("{0}: {1}", name, message));
    const CallTarget& target = *listener->Target();
    ::LogError(Format("{0}: {1} {2} {3}", name, message, target.TargetText(), target.MethodText()));
}

}  // namespace DeduzUrazod::Events
