// Sends HTTP requests, one at a time, and reports their progress and their end.
//     connection = Make<HttpConnection>(Action<HttpConnection&>(*this, &Diary::OnAnswer), 30);
//     connection->Request("https://example.com/diary", "POST", {{"Content-Type", "text/plain"}}, text).RunDetached();
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "platform/base/action.h"
#include "platform/http/http.h"

namespace DeduzUrazod {

class HttpConnection final : public Owner {
  public:
    enum class States { None = 0, RequestError = 1, DataReceived = 2, Error = 3 };

    // `timeout` is in seconds; 0 is unlimited.
    HttpConnection(const Action<HttpConnection&>& onFinish, int timeout) : onFinish_(onFinish), timeout_(timeout) {}
    Task<> Request(std::string url, std::string method, http::Headers headers = {}, std::string body = {});
    void Disconnect();  // the callback is still called
    void Dispose();     // the callback isn't called anymore

    // DataReceived for the status 200, RequestError for 400, else Error. None while a request is running, and if there
    // was no response.
    States State() const { return state_; }
    float Progress() const;                          // from 0 to 1
    std::string_view Data() const { return data_; }  // the response's body, only during the callback

  private:
    Action<HttpConnection&> onFinish_;
    const int timeout_;
    std::shared_ptr<http::Progress> progress_;  // null unless a request is running
    States state_ = States::None;
    std::string data_;
    bool isFinished_ = false, isDisposed_ = false;
};

}  // namespace DeduzUrazod
