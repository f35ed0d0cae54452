// The first steps of a new player.
#pragma once
#include <string>

namespace Game {

class ITutorial {
  public:
    virtual ~ITutorial() = default;
    virtual bool IsActive() const = 0;  // a step is on the screen
    virtual bool IsCompleted(const std::string& name) const = 0;
    virtual void Close() = 0;
};

// There is none yet, so the player has seen them all.
class Tutorial final : public ITutorial {
  public:
    bool IsActive() const override { return false; }
    bool IsCompleted(const std::string&) const override { return true; }
    void Close() override {}
};

}  // namespace Game
