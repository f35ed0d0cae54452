/*
 * Asks the server for its time with a HEAD request and reads the answer from a response header, so
 * no body is needed. GetDateTime builds on GetUnixTimestamp and turns its 0 for failure into
 * nullopt. Scripts get both through callbacks, which run once the detached request has finished.
 */
#include "engine/time/server_time.h"

#include "platform/base/numbers.h"
#include "platform/base/texts.h"
#include "platform/http/http.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

// A failed request, a missing header and an unreadable number all give 0.
int64_t TimeIn(const http::Response& response) {
    const std::string* header = response.IsSuccess() ? response.Header("unix-time") : nullptr;
    return header ? ParseNumberLeniently<int64_t>(*header).value_or(0) : 0;
}

// The request and the callback are taken by value, so they live on in the coroutine after the
// script's call has returned.
template <class T>
Task<> CallWithResult(TimeService& service, Task<T> request, Action<T> onComplete) {
    const auto held = service.shared_from_this();  // scripts needn't keep the service until the answer arrives
    const T answer = co_await std::move(request);
    onComplete(answer);
}

}  // namespace

Task<int64_t> TimeService::GetUnixTimestamp() {
    const std::string url = TheEnvironment().Url("time", "/prod/time");
    if (url.empty()) co_return 0;
    const http::Response response = co_await http::Send({.method = "HEAD", .url = url});
    co_return TimeIn(response);
}

Task<std::optional<DateTime>> TimeService::GetDateTime() {
    const int64_t milliseconds = co_await GetUnixTimestamp();
    constexpr int64_t greatest = 253'402'300'799'999;  // the end of the year 9999
    // Rejects the 0 of a failed request along with negative values and dates that need a year of
    // five digits.
    if (milliseconds < 1 || milliseconds > greatest) co_return std::nullopt;
    co_return DateTime::FromUnix(0) + TimeSpan{milliseconds * (TimeSpan::TicksPerSecond / 1000)};
}

void TimeService::Describe() {
    Class<TimeService> c("DeduzUrazod.TimeService");
    c.constructor<>();
    c.method("GetUnixTimestamp", +[](TimeService& service, Action<int64_t> onComplete) {
        CallWithResult(service, service.GetUnixTimestamp(), std::move(onComplete)).RunDetached();
    });
    c.method("GetDateTime", +[](TimeService& service, Action<std::optional<DateTime>> onComplete) {
        CallWithResult(service, service.GetDateTime(), std::move(onComplete)).RunDetached();
    });
}

}  // namespace DeduzUrazod
