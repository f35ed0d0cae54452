// The queue of windows that wait for a suitable moment, sorted by priority (highest first) and then by arrival.
#pragma once
#include <list>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/types/types.h"

namespace DeduzUrazod {

struct PendingWindow {
    std::string name;
    std::vector<Value> arguments;
    std::optional<std::vector<std::string>> onlyIn;  // scenes; nullopt: all except `notIn`
    std::vector<std::string> notIn;
    int priority = 0;

    bool MayOpenIn(const std::string& scene) const;
};

class PendingWindows {
  public:
    void SetPriority(const std::string& name, int priority) { priorities_[name] = priority; }
    void Push(PendingWindow window);
    bool Has(const std::string& name) const;
    bool Remove(const std::string& name);
    bool IsEmpty() const { return list_.empty(); }
    bool IsAnyFor(const std::string& scene) const;
    // Removes and returns the first window that may open in `scene`. Repeated calls without success are cheap.
    std::optional<PendingWindow> TakeFor(const std::string& scene);

  private:
    std::list<PendingWindow> list_;
    std::map<std::string, int> priorities_;
    std::optional<std::string> failedScene_;  // the scene for which the last search found no window
};

}  // namespace DeduzUrazod
