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
    CrashLogger();  // requires IAppMain in the container. Throws std::logic_error if there is another one in this run
    ~CrashLogger() override { isRunning_ = false; }
    bool WasThereCrash() const override { return wasThereCrash_; }
    static void Describe();

  private:
    static void Mark(bool isPlaying);
    static void End();
    static inline bool isRunning_ = false;
    bool wasThereCrash_;
};

}  // namespace DeduzUrazod
