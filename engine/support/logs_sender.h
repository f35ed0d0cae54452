// Sends packed logs to those who look after the game. What the server doesn't take stays and is sent the next time.
#pragma once
#include <filesystem>

#include "platform/base/task.h"

namespace DeduzUrazod {

class ILogsSender {
  public:
    virtual ~ILogsSender() = default;
    virtual void Prepare() = 0;     // all archives that are there now shall be sent
    virtual Task<bool> Send() = 0;  // when there is a network. True when the server took all of them
    virtual bool IsSendingInProgress() const = 0;
};

// Without an address nothing is sent, and Send() says false.
std::shared_ptr<ILogsSender> MakeLogsSender(std::filesystem::path folder, std::string url);
bool HasLogsToSend(const std::filesystem::path& folder);  // that an earlier run left

}  // namespace DeduzUrazod
