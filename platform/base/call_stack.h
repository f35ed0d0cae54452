// Call stacks. Capturing one is cheap; the names are only looked up by ToText(), on any thread.
#pragma once
#include <array>
#include <string>

#include "platform/base/namespace.h"

namespace pond {

class CallStack {
  public:
    static CallStack Here(int skipped = 0);  // leaves out the `skipped` innermost calls
    bool IsEmpty() const { return count_ == 0; }
    std::string ToText() const;  // one line per call, innermost first

  private:
    std::array<void*, 24> calls_;
    int count_ = 0;
};

}  // namespace pond
