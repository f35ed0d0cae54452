// The error lines that were written while it lives.
#pragma once
#include "platform/base/log.h"

struct Errors {
    std::vector<std::string> lines;
    int id = AddLogListener([this](const LogMessage& message) {
        if (message.kind == LogKind::Error) lines.emplace_back(message.text);
    });
    Errors() = default;
    Errors(const Errors&) = delete;
    ~Errors() { RemoveLogListener(id); }
};
