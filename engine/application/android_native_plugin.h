#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/native_plugin.h"
#include "platform/base/owner.h"

namespace DeduzUrazod {

// Calls the game's Java library.
class AndroidNativePlugin final : public Owner, public INativePlugin {
  public:
    AndroidNativePlugin();
    int64_t FreeFileSystemSizeInBytes() const override;
    void ShowFatalErrorDialog(const std::string& title, const std::string& message, const std::string& okButtonText,
                              const Action<>& okButtonCallback) override;
    void OpenApplicationPageInStore() override;
    int AndroidSdk() const override;

  private:
    void OnMessage(const std::string& object, const std::string& method);

    std::vector<Action<>> dialogs_;  // callbacks of those that are open. The newest is on top, and closes first
    mutable std::optional<int> sdk_;
};

}  // namespace DeduzUrazod
