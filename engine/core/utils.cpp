/*
 * Delayed calls, a check for internet access and a test whether a button can be used now. The
 * first two start coroutines and return at once; their outcome arrives through the given action.
 * Probe asks up to two pages in turn and calls its action once, whichever way it ends.
 */
#include "engine/core/utils.h"

#include "engine/core/coroutine_starter.h"
#include "platform/http/http.h"
#include "platform/objects/object.h"
#include "platform/outside/environment.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"

namespace DeduzUrazod::Utils {
namespace {

// Takes `method` by value, so that the coroutine holds its own copy while it waits.
Task<> CallLater(Owner&, float seconds, Action<> method) {
    co_await Seconds(seconds);
    method();
}

// A captive portal answers every request, so only the expected response counts. Without any page to request, the
// device's own answer does.
Task<> Probe(Owner&, Action<bool> result) {
    const bool hasPages = !TheEnvironment().Url("probe1", "").empty() || !TheEnvironment().Url("probe2", "").empty();
    if (!hasPages) co_return result(IsNetworkReachable());
    constexpr http::Limits minute{.total = 60};
    bool isReached = false;
    if (IsNetworkReachable()) {
        const std::string page = TheEnvironment().Url("probe1", "/blank.html");
        const http::Response blank = co_await http::Send({.url = page, .limits = minute});
        // A login page may also answer with status 200, so the body must be empty as well.
        isReached = blank.status == 200 && blank.IsSuccess() && blank.body.empty();
    }
    // The network is tested again because it may have gone while the first request was waiting.
    if (!isReached && IsNetworkReachable()) {
        const std::string page = TheEnvironment().Url("probe2", "/generate_204");
        const http::Response none = co_await http::Send({.method = "HEAD", .url = page, .limits = minute});
        isReached = none.status == 204;
    }
    result(isReached);
}

}  // namespace

bool IsNetworkReachable() { return TheEnvironment().HasNetwork(); }

void InvokeWithDelay(float seconds, const Action<>& method) {
    // An empty action is ignored here, since calling it after the delay would fail.
    if (method) CoroutineStarter::StartCoroutine(&CallLater, seconds, method).RunDetached();
}

void CheckInternetReachabilityAsync(const Action<bool>& resultAction) {
    CoroutineStarter::StartCoroutine(&Probe, resultAction).RunDetached();
}

bool IsButtonInteractable(const Control& button) { return button.IsUsableNow() && TakesPointer(button.Host()); }

}  // namespace DeduzUrazod::Utils
