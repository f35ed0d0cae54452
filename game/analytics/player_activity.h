#pragma once
#include <string>
#include <vector>

namespace Game {

// Adds up how much the player does.
class IPlayerActivityInspector {
  public:
    virtual ~IPlayerActivityInspector() = default;
    virtual void ReportTaskComplete(const std::vector<std::string>& itemKeys) = 0;  // what an order asked for
};

class PlayerActivityInspector final : public IPlayerActivityInspector {
  public:
    void ReportTaskComplete(const std::vector<std::string>&) override {}
};

}  // namespace Game
