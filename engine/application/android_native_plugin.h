#pragma once
#include <cstdint>
#include <string>

#include "engine/core/native_plugin.h"

namespace DeduzUrazod {

class AndroidNativePlugin final : public INativePlugin {
  public:
    int64_t FreeFileSystemSizeInBytes() const override;
    void ShowFatalErrorDialog(const std::string& title, const std::string& message, const std::string& okButtonText,
                              const Action<>& okButtonCallback) override;
    void OpenApplicationPageInStore() override;
    int AndroidSdk() const override;
};

}  // namespace DeduzUrazod
