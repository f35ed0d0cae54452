#include "platform/kits/phone.h"

#include <SDL.h>

#include "platform/outside/kit.h"
#include "platform/types/describe.h"

namespace phone {
namespace {

constexpr Kit kit("phone");

constexpr const char* haptics[] = {"Light", "Medium", "Heavy", "Selection", "Success", "Warning", "Failure", "Long"};

// A hidden window belongs to a test, which must not change anything on the desktop.
bool HasDesktop() {
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::string_view(driver) != "offscreen" && std::string_view(driver) != "dummy";
}

}  // namespace

void Vibrate(Haptic haptic) { kit.LogCall("Vibrate", {{"haptic", haptics[static_cast<size_t>(haptic)]}}); }

void CopyText(const std::string& text) {
    kit.LogCall("CopyText", {{"text", text}});
    if (HasDesktop()) SDL_SetClipboardText(text.c_str());
}

bool OpenUrl(const std::string& address) {
    const bool isSafe = address.starts_with("https://") || address.starts_with("market://");
    kit.LogCall(isSafe ? "OpenUrl" : "RefuseUrl", {{"address", address}});
    if (isSafe && HasDesktop()) SDL_OpenURL(address.c_str());
    return isSafe;
}

void StayAwake(bool stays) {
    kit.LogCall("StayAwake", {{"stays", stays}});
    if (HasDesktop()) stays ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

Rect SafeArea() { return kit.Get("SafeArea", Rect{0, 0, 1, 1}); }
Vector2 ScreenSize() { return kit.Get("ScreenSize", Vector2()); }
std::string StartLink() { return kit.Get("StartLink", std::string()); }

Event<>& OnLowMemory() {
    static Event<>& event = *[] {
        auto* made = new Event<>;
        kit.Subscribe("LowMemory", [made](const KitReply&) { made->Raise(); });
        return made;
    }();
    return event;
}

}  // namespace phone
