#include "platform/kits/phone.h"

#include "platform/outside/kit.h"

namespace phone {

static constexpr Kit kit("phone");

void OpenUrl(const std::string& url) { kit.Tell("OpenUrl", {{"url", url}}); }
void CopyText(const std::string& text) { kit.Tell("CopyText", {{"text", text}}); }

Event<>& OnLowMemory() {
    static Event<> event;
    return event;
}

}  // namespace phone
