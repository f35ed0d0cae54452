// Cleanup: runs a function at the end of a scope, however it ends. For state that a task changes only while it waits:
//
//     isLoading_ = true;
//     const Cleanup loaded([this] { isLoading_ = false; });
//     co_await Load();
//
// The function also runs if the task throws or is cancelled, or if its owner is destroyed while the task waits. The
// owner's fields are still valid then, but Refs may already be null.
#pragma once
#include <utility>

#include "platform/base/log.h"

namespace pond {

template <class F>
class [[nodiscard]] Cleanup {
  public:
    explicit Cleanup(F function) : function_(std::move(function)) {}
    Cleanup(const Cleanup&) = delete;
    ~Cleanup() { Run(); }

    // Runs the function now instead, for code that needs the state to be reset before the scope ends.
    void Run() {
        if (std::exchange(hasRun_, true)) return;
        try {
            function_();
        } catch (...) {
            LogCurrentException("Cleanup");
        }
    }

  private:
    F function_;
    bool hasRun_ = false;
};

}  // namespace pond
