// Measures how much the player plays and achieves. It is reported to analytics once a week, and sets the pace of bots.
//     const auto counted = Container::Get<IPlayerActivityInspector>()->GetInspector("event_boardgame", true);
//     counted->GetItemsRate();  // seconds of play per item since the counter was created
// Time only counts while the game has the focus. An item of level 1 counts as one, and each further level doubles that.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/base/time.h"

namespace Game {

// Items that were given for an order.
struct GivenItems {
    int level;
    int count = 1;
};

// A counter for a limited stretch of play, such as one event. It is stored until it is released.
class IPlayerCustomActivityInspector {
  public:
    virtual ~IPlayerCustomActivityInspector() = default;
    virtual const std::string& Name() const = 0;
    virtual DateTime StartTime() const = 0;
    virtual TimeSpan PlayTime() const = 0;
    virtual int64_t SpentDiamonds() const = 0;
    virtual float GetItemsRate() = 0;  // seconds of play per item; infinite without items
    virtual void SendAnalytics() const = 0;
};

class IPlayerActivityInspector {
  public:
    virtual ~IPlayerActivityInspector() = default;
    // Since the last weekly report.
    virtual DateTime StartTime() const = 0;
    virtual TimeSpan TotalPlayTime() const = 0;
    virtual int TotalItems() const = 0;
    virtual int SessionItems() const = 0;  // since this session began
    virtual float GetTotalItemsRate() = 0;
    virtual float GetSessionItemsRate() = 0;
    virtual void ReportTaskComplete(const std::vector<GivenItems>& items) = 0;

    // Both return null and log an error on failure: if there is no such counter and none may be created, or if the name
    // of a new one is taken.
    virtual std::shared_ptr<IPlayerCustomActivityInspector> GetInspector(const std::string& name,
                                                                         bool createIfMissing) = 0;
    virtual std::shared_ptr<IPlayerCustomActivityInspector> CreateInspector(const std::string& name) = 0;
    virtual void ReleaseInspector(const std::shared_ptr<IPlayerCustomActivityInspector>& inspector) = 0;
};

}  // namespace Game
