// Reads the current time from a server, which answers with the milliseconds since 1970.
//     co_await time->GetTime();
//     if (time->ServerTime()) ...
#pragma once
#include <optional>
#include <string>
#include <utility>

#include "platform/base/task.h"
#include "platform/base/time.h"

namespace DeduzUrazod {

class IServerTimeProvider {
  public:
    virtual ~IServerTimeProvider() = default;
    virtual Task<> GetTime() = 0;
    virtual std::optional<DateTime> ServerTime() const = 0;  // in UTC; nullopt if the last request failed
};

class ServerTimeProvider final : public Owner, public IServerTimeProvider {
  public:
    explicit ServerTimeProvider(std::string requestUri) : requestUri_(std::move(requestUri)) {}
    Task<> GetTime() override;
    std::optional<DateTime> ServerTime() const override { return serverTime_; }

  private:
    const std::string requestUri_;
    std::optional<DateTime> serverTime_;
};

}  // namespace DeduzUrazod
