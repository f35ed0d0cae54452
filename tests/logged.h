// Collects the lines that are logged while it exists.
#pragma once
#include "platform/base/log.h"

struct Logged {
    std::vector<std::string> lines;

    Logged() : Logged([](LogKind) { return true; }) {}
    Logged(const Logged&) = delete;
    ~Logged() { RemoveLogListener(id_); }

  protected:
    explicit Logged(bool (*isIncluded)(LogKind))
        : id_(AddLogListener([this, isIncluded](const LogMessage& message) {
              const std::lock_guard lock(mutex_);  // several threads may log at the same time
              if (isIncluded(message.kind)) lines.emplace_back(message.text);
          })) {}

  private:
    std::mutex mutex_;
    int id_;
};

// Collects errors, exceptions and warnings only.
struct Errors : Logged {
    Errors() : Logged([](LogKind kind) { return kind != LogKind::Log; }) {}
};
