// Whether the run before ended while the player was in the game, without a word: it crashed, or the phone ended it.
#pragma once
#include "platform/base/owner.h"

namespace DeduzUrazod {

class ICrashLogger {
  public:
    virtual ~ICrashLogger() = default;
    virtual bool WasThereCrash() const = 0;
};

// An empty file in the player's folder stands for a run in the foreground.
class CrashLogger final : public Owner, public ICrashLogger {
  public:
    CrashLogger();  // the program's root is registered
    bool WasThereCrash() const override { return wasThereCrash_; }
    static void Describe();

  private:
    static void Mark(bool isPlaying);
    bool wasThereCrash_;
};

}  // namespace DeduzUrazod
