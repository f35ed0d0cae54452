// Call stacks. Capturing one is cheap; the names are only looked up by ToText(), on any thread.
#pragma once
#include <array>
#include <string>

class CallStack {
  public:
    static CallStack Here(int without = 0);  // the innermost calls, except for the first `without`
    bool IsEmpty() const { return count_ == 0; }
    std::string ToText() const;  // one line per call, innermost first

  private:
    std::array<void*, 24> calls_;
    int count_ = 0;
};
