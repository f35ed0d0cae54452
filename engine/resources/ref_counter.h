// Recipients of a resource. Each counts once; one that went without a word doesn't count any more.
#pragma once
#include <vector>

#include "engine/logging/logger.h"
#include "platform/base/owner.h"

namespace DeduzUrazod {

class RefCounter {
  public:
    explicit RefCounter(const VortaLog& log) : log_(log) {}

    // False, with an error line, for nobody and for somebody who counts already.
    bool AddReference(const Ref<Owner>& recipient);
    // False, with an error line, for nobody and for somebody who doesn't count.
    bool RemoveReference(const Ref<Owner>& recipient);
    // False for nobody, with an error line.
    bool HasReference(const Ref<Owner>& recipient) const;
    int Count() const;
    bool IsLeft() const { return !recipients_.empty() && Count() == 0; }  // by all without a word

  private:
    const VortaLog& log_;
    std::vector<Ref<Owner>> recipients_;
};

}  // namespace DeduzUrazod
