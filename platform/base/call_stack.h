// Call stacks. Taking one costs little; names are looked up when the text is wanted, on whatever thread that is.
#pragma once
#include <array>
#include <string>

class CallStack {
  public:
    static CallStack Here(int without = 0);  // the innermost calls, without so many of them
    bool IsEmpty() const { return count_ == 0; }
    std::string ToText() const;  // a line for each call, the innermost first

  private:
    std::array<void*, 24> calls_;
    int count_ = 0;
};
