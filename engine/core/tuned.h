// A tuning constant that developers can change in the console while the game runs. Such a change isn't stored: copy the
// value that feels right into the code.
//
//     Tuned growing{"window.grow", 0.3f, "seconds in which a window opens"};     // at the top of a .cpp
//     Tween tween{.seconds = growing, ...};
#pragma once
#include <utility>

namespace DeduzUrazod {

class Tuned {
  public:
    Tuned(const char* name, float value, const char* about) : Name(name), About(about), value_(value) {
        next_ = std::exchange(first_, this);
    }
    Tuned(const Tuned&) = delete;
    operator float() const { return value_; }
    void Set(float value) { value_ = value; }

    static Tuned* First() { return first_; }
    Tuned* Next() const { return next_; }

    const char *const Name, *const About;

  private:
    static inline Tuned* first_ = nullptr;
    Tuned* next_;
    float value_;
};

}  // namespace DeduzUrazod
