#pragma once
#include <string>

#include "platform/base/task.h"

namespace DeduzUrazod {

// The player as others see him in lists.
class ILeaderboardService {
  public:
    virtual ~ILeaderboardService() = default;
    virtual Task<bool> UpdatePlayer(std::string playerName) = 0;  // false: it wasn't heard
};

class LeaderboardService final : public Owner, public ILeaderboardService {
  public:
    Task<bool> UpdatePlayer(std::string) override { co_return false; }
};

}  // namespace DeduzUrazod
