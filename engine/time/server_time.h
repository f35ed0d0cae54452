// The servers' time, whatever the player's clock says. Each call asks anew.
#pragma once
#include <optional>

#include "platform/base/task.h"
#include "platform/base/time.h"

namespace DeduzUrazod {

class ITimeService {
  public:
    virtual ~ITimeService() = default;
    virtual Task<std::optional<DateTime>> GetDateTime() = 0;  // UTC; nothing when it can't be had
    virtual Task<int64_t> GetUnixTimestamp() = 0;             // milliseconds since 1970; 0 when it can't be had
};

class TimeService final : public Owner, public ITimeService {
  public:
    Task<std::optional<DateTime>> GetDateTime() override;
    Task<int64_t> GetUnixTimestamp() override;
    static void Describe();
};

}  // namespace DeduzUrazod
