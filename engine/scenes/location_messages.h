// Sends messages to a screen that may be hidden or not even loaded, such as "you were paid". A visible scene receives
// the message at once, any other when the player next enters it, even after a restart.
#pragma once
#include <memory>
#include <optional>
#include <string>

namespace DeduzUrazod {

class IScenesManager;

class ILocationMessageDispatcher {
  public:
    virtual ~ILocationMessageDispatcher() = default;
    virtual void SendMessage(const std::string& scene, const std::string& message,
                             const std::optional<std::string>& value) = 0;
    // Removes the newest undelivered message with that name, or all of them.
    virtual void CancelMessage(const std::string& scene, const std::string& message, bool deleteAll) = 0;
    virtual void CancelMessages(const std::string& scene) = 0;
};

// Created once per run. `scenes` notifies it when a scene is activated.
std::shared_ptr<ILocationMessageDispatcher> MakeLocationMessageDispatcher(IScenesManager& scenes);

}  // namespace DeduzUrazod
