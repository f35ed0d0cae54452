// Collects the lines that are logged while it exists.
#pragma once
#include "platform/base/log.h"

struct Heard {
    std::vector<std::string> lines;

    Heard() : Heard([](LogKind) { return true; }) {}
    Heard(const Heard&) = delete;
    ~Heard() { RemoveLogListener(id_); }

  protected:
    explicit Heard(bool (*isMeant)(LogKind))
        : id_(AddLogListener([this, isMeant](const LogMessage& message) {
              const std::lock_guard lock(mutex_);  // several threads may log at the same time
              if (isMeant(message.kind)) lines.emplace_back(message.text);
          })) {}

  private:
    std::mutex mutex_;
    int id_;
};

// Collects errors, exceptions and warnings only.
struct Errors : Heard {
    Errors() : Heard([](LogKind kind) { return kind != LogKind::Log; }) {}
};
