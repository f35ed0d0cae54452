// The server's time, independent of the device's clock. Each call sends a request.
#pragma once
#include <cstdint>
#include <optional>

#include "platform/base/task.h"
#include "platform/base/time.h"

namespace DeduzUrazod {

class ITimeService {
  public:
    virtual ~ITimeService() = default;
    virtual Task<std::optional<DateTime>> GetDateTime() = 0;  // UTC; nullopt if unavailable
    virtual Task<int64_t> GetUnixTimestamp() = 0;             // milliseconds since 1970; 0 if unavailable
};

class TimeService final : public Owner, public ITimeService {
  public:
    Task<std::optional<DateTime>> GetDateTime() override;
    Task<int64_t> GetUnixTimestamp() override;
    static void Describe();
};

}  // namespace DeduzUrazod
