// Detects whether the previous run ended unexpectedly while the game was in the foreground: it crashed or was killed.
#pragma once
#include "platform/base/owner.h"

namespace DeduzUrazod {

class ICrashLogger {
  public:
    virtual ~ICrashLogger() = default;
    virtual bool WasThereCrash() const = 0;
};

// An empty file in the player's folder marks a run that is in the foreground.
class CrashLogger final : public Owner, public ICrashLogger {
  public:
    CrashLogger();  // requires IAppMain in the container
    bool WasThereCrash() const override { return wasThereCrash_; }
    static void Describe();

  private:
    static void Mark(bool isPlaying);
    bool wasThereCrash_;
};

}  // namespace DeduzUrazod
