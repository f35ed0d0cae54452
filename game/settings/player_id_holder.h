#pragma once
#include <string>

#include "platform/base/namespace.h"

namespace Game {

// The player's ID as a service, for scripts.
class IPlayerIdHolder {
  public:
    virtual ~IPlayerIdHolder() = default;
    virtual std::string Id() const = 0;
};

}  // namespace Game
