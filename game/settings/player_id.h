// The ID by which external services identify the player. Created once per installation.
#pragma once
#include <string>

#include "platform/base/namespace.h"

namespace pond {
class Preferences;
class Random;
}  // namespace pond

namespace Game {

std::string PlayerId(Preferences& preferences);
void ForgetPlayerId(Preferences& preferences);  // the next call of PlayerId() creates a new one
std::string RandomId(Random& random);           // "0f8fad5b-d9cb-469f-a165-70867728950e"

// The ID as a service, for scripts.
class IPlayerIdHolder {
  public:
    virtual ~IPlayerIdHolder() = default;
    virtual std::string Id() const = 0;
};

}  // namespace Game
