#include "engine/resources/install_time_asset.h"

#include "platform/base/log.h"
#include "platform/outside/kit.h"

namespace DeduzUrazod {

GoogleInstallTimePlayAsset::GoogleInstallTimePlayAsset(const std::optional<std::string>& flag) {
    if (!flag || flag->empty()) {
        LogError("Install Time Play Asset flag file is not found");
        return;
    }
    request_.emplace("Main");
    LogInfo("Install Time Play Asset will be used");
}

Task<bool> GoogleInstallTimePlayAsset::WaitForAsset() {
    if (!request_) {
        LogError("You shouldn't use this method when Install Time Play Asset is not used");
        co_return false;
    }
    constexpr std::array statusNames{"Pending", "Available", "Failed"};
    LogInfo(fmt::format("GoogleInstallTimePlayAsset: Asset status: {}",
                        statusNames[static_cast<size_t>(request_->GetStatus())]));
    if (IsReady()) co_return true;
    LogInfo("Waiting for GoogleAssets to be ready");
    try {
        co_await request_->Wait();
    } catch (const KitError& error) {
        LogError(fmt::format("WaitForAsset: Error: {}", error.what()));
        co_return false;
    }
    co_return true;
}

}  // namespace DeduzUrazod
