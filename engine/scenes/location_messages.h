// Tells a screen something that may not be shown, or not even loaded: "you were paid". A scene that is shown hears it at
// once, any other when the player next comes to it, also after a restart.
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
    // Withdraws the newest message of that name that wasn't delivered yet, or all of them.
    virtual void CancelMessage(const std::string& scene, const std::string& message, bool deleteAll) = 0;
    virtual void CancelMessages(const std::string& scene) = 0;
};

// One for each run; it listens to the scenes that are shown.
std::shared_ptr<ILocationMessageDispatcher> MakeLocationMessageDispatcher(IScenesManager& scenes);

}  // namespace DeduzUrazod
