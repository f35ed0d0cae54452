// Sends packed logs to the developers. Archives that the server doesn't accept are kept, and sent the next time.
#pragma once
#include <filesystem>
#include <memory>
#include <string>

#include "platform/base/task.h"

namespace DeduzUrazod {

class ILogsSender {
  public:
    virtual ~ILogsSender() = default;
    virtual void Prepare() = 0;     // marks all existing archives for sending
    virtual Task<bool> Send() = 0;  // waits for a network. True if the server accepted all archives
    virtual bool IsSendingInProgress() const = 0;
};

// Without a URL nothing is sent, and Send() returns false.
std::shared_ptr<ILogsSender> MakeLogsSender(std::filesystem::path folder, std::string url);
bool HasLogsToSend(const std::filesystem::path& folder);  // left by an earlier run

}  // namespace DeduzUrazod
