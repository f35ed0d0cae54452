/*
 * Reads facts about a desktop machine from SDL, uname and Linux's /proc and /sys, and stands in
 * for what a phone offers. Actions go to the kit's log first and then, where the desktop can do
 * the same, to SDL, provided that HasDesktop() finds a visible one. Questions such as the safe
 * area are passed to the kit with a fallback value. The two events are created and connected to
 * the kit at their first use, and then live until the process ends.
 */
#include "platform/kits/phone.h"

#include <SDL.h>
#include <netdb.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <fstream>
#include <map>
#include <memory>

#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/types/describe.h"

namespace pond::phone {
namespace {

constexpr Kit kit("phone");

// Indexed by the value of Haptic, so the order must match that enum: Haptic::Selection is 3 and
// gives "Selection".
constexpr const char* haptics[] = {"Light", "Medium", "Heavy", "Selection", "Success", "Warning", "Failure", "Long"};

// A hidden window belongs to a test, which must not change anything on the desktop.
bool HasDesktop() {
    // SDL returns null while no video driver is initialized, which counts as having no desktop.
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::string_view(driver) != "offscreen" && std::string_view(driver) != "dummy";
}

std::string Processor() {
    // The tab and the colon belong to the prefix, so that what follows it is the bare name.
    constexpr std::string_view name = "model name\t: ";
    std::ifstream lines("/proc/cpuinfo");
    for (std::string line; std::getline(lines, line);) {
        // There is one such line per logical processor; the first is enough.
        if (line.starts_with(name)) return line.substr(name.size());
    }
    return "unknown";
}

// Returns the English name of the system's language, or its ISO code if it is a rarer one. Empty if there is none.
std::string Language() {
    using Names = std::map<std::string_view, std::string_view>;
    static const Names names{
        {"ar", "Arabic"},    {"cs", "Czech"},      {"da", "Danish"},     {"de", "German"},  {"el", "Greek"},
        {"en", "English"},   {"es", "Spanish"},    {"fi", "Finnish"},    {"fr", "French"},  {"he", "Hebrew"},
        {"hi", "Hindi"},     {"hu", "Hungarian"},  {"id", "Indonesian"}, {"it", "Italian"}, {"ja", "Japanese"},
        {"ko", "Korean"},    {"nl", "Dutch"},      {"no", "Norwegian"},  {"pl", "Polish"},  {"pt", "Portuguese"},
        {"ro", "Romanian"},  {"ru", "Russian"},    {"sv", "Swedish"},    {"th", "Thai"},    {"tr", "Turkish"},
        {"uk", "Ukrainian"}, {"vi", "Vietnamese"}, {"zh", "Chinese"},
    };
    // SDL returns all locales in a single block, so one SDL_free releases the array and its
    // strings. They must be copied before this pointer goes out of scope.
    const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> preferred(SDL_GetPreferredLocales(), SDL_free);
    if (!preferred || !preferred->language) return {};
    const auto found = names.find(preferred->language);
    return std::string(found == names.end() ? preferred->language : found->second);
}

// Returns whether the system would know where to send something. Nothing is sent.
bool HasRouteTo(const char* address) {
    // AI_NUMERICHOST accepts only literal addresses, so this never waits for a name server.
    const addrinfo numeric{.ai_flags = AI_NUMERICHOST, .ai_socktype = SOCK_DGRAM};
    addrinfo* found = nullptr;
    if (getaddrinfo(address, "9", &numeric, &found) != 0) return false;
    const int end = socket(found->ai_family, found->ai_socktype | SOCK_CLOEXEC, 0);
    // Connecting a datagram socket only chooses a route and fixes the peer. It fails at once if no
    // route exists, for instance for IPv6 on a network with only IPv4.
    const bool isRouted = end >= 0 && connect(end, found->ai_addr, found->ai_addrlen) == 0;
    if (end >= 0) close(end);
    freeaddrinfo(found);
    return isRouted;
}

}  // namespace

void ReadDevice(Device& device) {
    utsname system{};
    uname(&system);
    device.system = fmt::format("{} {} {}", system.sysname, system.release, system.machine);
    device.processor = fmt::format("{}, {} cores", Processor(), SDL_GetCPUCount());
    device.memory = SDL_GetSystemRAM();
    device.graphicsMemory = 0;
    // An unknown language leaves the value that the device already has.
    if (const std::string language = Language(); !language.empty()) device.language = language;
    std::ifstream maker("/sys/class/dmi/id/sys_vendor"), product("/sys/class/dmi/id/product_name");
    std::string first, second;
    // Both lines are needed; on machines without these files, the model stays as it was.
    if (std::getline(maker, first) && std::getline(product, second)) device.model = fmt::format("{} {}", first, second);
}

// The simulated servers are part of the program, so the system's network only matters for real ones.
std::string Network() {
    // Copied once, at the first call. Later changes to the environment's value don't alter the
    // answer, even if somebody stores "none" there.
    static const std::string initial = TheEnvironment().device.network;
    // Also true if there are no hosts at all. A single host with a name but without "://" makes
    // the network matter.
    const bool isAlone = std::ranges::all_of(TheEnvironment().hosts, [](const auto& host) {
        return host.second.empty() || host.second.contains("://");  // a local one
    });
    // The checks stop at the first success, so IPv6 is only tried if IPv4 has no route.
    const bool isConnected = isAlone || HasRouteTo("192.0.2.1") || HasRouteTo("2001:db8::1");  // addresses of nobody
    return isConnected ? initial : "none";
}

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
    if (!HasDesktop()) return;
    if (stays)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

Rect SafeArea() { return kit.Get("SafeArea", Rect{0, 0, 1, 1}); }
Vector2 ScreenSize() { return kit.Get("ScreenSize", Vector2()); }
std::string StartLink() { return kit.Get("StartLink", std::string()); }

Event<const std::string&>& OnLink() {
    // The lambda runs only for the first caller, so there is one subscription however often this
    // is called. The event is never deleted, which keeps the captured pointer valid.
    static Event<const std::string&>& event = *[] {
        auto* created = new Event<const std::string&>;
        kit.Subscribe("Link", [created](const KitReply& reply) { created->Raise(reply.Get(std::string())); });
        return created;
    }();
    return event;
}

Event<>& OnLowMemory() {
    static Event<>& event = *[] {
        auto* created = new Event<>;
        kit.Subscribe("LowMemory", [created](const KitReply&) { created->Raise(); });
        return created;
    }();
    return event;
}

}  // namespace pond::phone
