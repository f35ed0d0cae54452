// The lines that are logged while one of these lives.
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
              const std::lock_guard lock(mutex_);  // threads write at the same time
              if (isMeant(message.kind)) lines.emplace_back(message.text);
          })) {}

  private:
    std::mutex mutex_;
    int id_;
};

// Errors, exceptions and warnings.
struct Errors : Heard {
    Errors() : Heard([](LogKind kind) { return kind != LogKind::Log; }) {}
};
