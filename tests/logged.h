// Collects the lines that are logged while it exists.
#pragma once
#include <mutex>
#include <string>
#include <vector>

#include "platform/base/log.h"

struct Logged {
    std::vector<std::string> lines;

    Logged() : Logged([](const pond::LogMessage&) { return true; }) {}
    Logged(const Logged&) = delete;
    ~Logged() { pond::RemoveLogListener(id_); }

  protected:
    explicit Logged(bool (*isIncluded)(const pond::LogMessage&))
        : id_(pond::AddLogListener([this, isIncluded](const pond::LogMessage& message) {
              const std::lock_guard lock(mutex_);  // several threads may log at the same time
              if (isIncluded(message)) lines.emplace_back(message.text);
          })) {}

  private:
    std::mutex mutex_;
    int id_;
};

// Collects errors, exceptions and warnings only, without the warning about the language that each start logs.
struct Errors : Logged {
    Errors()
        : Logged([](const pond::LogMessage& message) {
              return message.kind != pond::LogKind::Log && !message.text.starts_with("App language is set to");
          }) {}
};
