// The recipients of a resource. Each counts once, until it is removed or destroyed.
#pragma once
#include <vector>

#include "engine/logging/logger.h"
#include "platform/base/owner.h"

namespace DeduzUrazod {

class RefCounter {
  public:
    explicit RefCounter(const VortaLog& log) : log_(log) {}

    // Logs an error and returns false if the recipient is null or already counted.
    bool AddReference(const Ref<Owner>& recipient);
    // Logs an error and returns false if the recipient is null or not counted.
    bool RemoveReference(const Ref<Owner>& recipient);
    // Logs an error and returns false if the recipient is null.
    bool HasReference(const Ref<Owner>& recipient) const;
    int Count() const;
    bool IsAbandoned() const { return !recipients_.empty() && Count() == 0; }  // all recipients were destroyed

  private:
    const VortaLog& log_;
    std::vector<Ref<Owner>> recipients_;
};

}  // namespace DeduzUrazod
