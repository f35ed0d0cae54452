/*
 * Wraps http::Send in an object that can be polled and cancelled while a request runs. Request
 * creates the shared progress object, awaits the response, turns its status into a state and
 * passes itself to the callback. Disconnect only sets the abort flag, so an aborted request still
 * takes this path to its end.
 */
#include "engine/extras/network/http_connection.h"

#include <algorithm>
#include <utility>

#include "platform/base/log.h"

namespace DeduzUrazod {

Task<> HttpConnection::Request(std::string url, std::string method, http::Headers headers, std::string body) {
    state_ = States::None;
    isFinished_ = false;
    progress_ = std::make_shared<http::Progress>();
    http::Response response = co_await http::Send({.method = std::move(method),
                                                   .url = std::move(url),
                                                   .headers = std::move(headers),
                                                   .body = std::move(body),
                                                   .limits = {.total = static_cast<double>(timeout_)},
                                                   .progress = progress_});
    // From here on Progress() returns 1 and Disconnect() has no effect, also within the callback.
    progress_.reset();
    isFinished_ = true;
    const bool isComplete = response.IsSuccess() || response.problem == http::Problem::Status;
    if (!isComplete) {
        LogError("##### HttpConnection Error: {}", response.error);
        if (response.status != 0) state_ = States::Error;  // the connection broke within the response
    } else if (response.status == 200) {
        state_ = States::DataReceived;
    } else {
        // Any other status ends as Error, even a success such as 204.
        state_ = response.status == 400 ? States::RequestError : States::Error;
    }
    data_ = std::move(response.body);
    const auto onFinish = onFinish_;  // the callback may dispose the connection
    onFinish(*this);
    data_.clear();
}

float HttpConnection::Progress() const {
    if (!progress_) return isFinished_ ? 1 : 0;
    // The length is 0 or less while it is unknown, and more bytes than announced may arrive, hence
    // the cap at 1.
    const int64_t announced = progress_->announced;
    if (announced <= 0) return 0;
    return std::min(static_cast<float>(progress_->received) / static_cast<float>(announced), 1.0f);
}

void HttpConnection::Disconnect() {
    if (progress_) progress_->abort = true;
}

void HttpConnection::Dispose() {
    if (std::exchange(isDisposed_, true)) return LogError("HttpConnection already disposed.");
    Disconnect();
    // Request copies the callback only after the response, so clearing it here also covers a
    // request that is still running.
    onFinish_ = {};
}

}  // namespace DeduzUrazod
