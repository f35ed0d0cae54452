/*
 * Requests a number as plain text and converts it to a DateTime, which is kept until the next
 * response arrives.
 */
#include "engine/extras/network/server_time_provider.h"

#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/texts.h"
#include "platform/http/http.h"

namespace DeduzUrazod {

Task<> ServerTimeProvider::GetTime() {
    const http::Response response = co_await http::Send({.url = requestUri_, .limits = {.total = 60}});
    // Cleared before the checks, so that each early return leaves nullopt instead of an outdated
    // time.
    serverTime_.reset();
    if (response.status != 200 || !response.IsSuccess())
        co_return LogError("ServerTimeProvider: Request error. {}", requestUri_);
    constexpr int64_t latest = 253'402'300'799'999;  // the end of the year 9999
    const auto milliseconds = ParseNumber<int64_t>(Trimmed(response.body));
    // The limit also keeps the multiplication below within range. For example, 1500 becomes 1.5
    // seconds after the start of 1970.
    if (!milliseconds || *milliseconds < -latest || *milliseconds > latest)
        co_return LogError("ServerTimeProvider: Can't get server time.");
    serverTime_ = DateTime::FromUnix(0) + TimeSpan{*milliseconds * (TimeSpan::TicksPerSecond / 1000)};
}

}  // namespace DeduzUrazod
