// The windows that wait for their moment, the one with the highest priority first, equal ones as they came.
#pragma once
#include <list>
#include <map>

#include "platform/types/types.h"

namespace DeduzUrazod {

struct PendingWindow {
    std::string name;
    std::vector<Value> arguments;
    std::optional<std::vector<std::string>> onlyIn;  // scenes; none: all but the next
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
    // Takes out the first that may open there. Asked again in vain, it knows that nothing has changed.
    std::optional<PendingWindow> TakeFor(const std::string& scene);

  private:
    std::list<PendingWindow> list_;
    std::map<std::string, int> priorities_;
    std::optional<std::string> inVain_;  // the scene in which nothing could open
};

}  // namespace DeduzUrazod
