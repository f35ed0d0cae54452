/*
 * Gives access to the files in the asset pack. The constructor requests the pack only if the build
 * is marked for it, and WaitForAsset() waits until it is available. The reading methods go through
 * PackWith(), which opens the archive on first use and keeps it open for later reads.
 */
#include "engine/resources/install_time_asset.h"

#include "engine/resources/resource_helper.h"
#include "platform/base/log.h"
#include "platform/outside/kit.h"

namespace DeduzUrazod {

static const std::string folder = "assets/assetpack/";

GoogleInstallTimePlayAsset::GoogleInstallTimePlayAsset(const std::optional<std::string>& flag,
                                                       std::filesystem::path file)
    : file_(std::move(file)) {
    // Leaves `request_` empty, so IsActive() and IsReady() stay false and reads yield nothing.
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
    // Indexed by the numeric value of the status, so the order must match AssetPack::Status.
    constexpr std::array statusNames{"Pending", "Available", "Failed"};
    LogInfo("GoogleInstallTimePlayAsset: Asset status: {}", statusNames[static_cast<size_t>(request_->GetStatus())]);
    if (IsReady()) co_return true;
    LogInfo("Waiting for GoogleAssets to be ready");
    try {
        // A failure arrives as an exception and becomes false, so callers need no handler for
        // KitError.
        co_await request_->Wait();
    } catch (const KitError& error) {
        LogError("WaitForAsset: Error: {}", error.what());
        co_return false;
    }
    co_return true;
}

const ZipPack* GoogleInstallTimePlayAsset::PackWith(const std::string& path) {
    if (IsActive() && !IsReady()) LogError("Can't get asset location for path: '{}'", path);
    // If opening fails, `pack_` stays null and the next read tries again.
    if (IsReady() && !pack_) pack_ = ZipPack::OpenFromPath(file_);
    return pack_.get();
}

std::optional<std::string> GoogleInstallTimePlayAsset::ReadString(const std::string& path) {
    const ZipPack* pack = PackWith(path);
    auto text = pack ? pack->GetEntryData(folder + path) : std::nullopt;
    if (pack && !text) LogError("Can't get string from path: '{}'", folder + path);
    return text;
}

std::vector<std::string> GoogleInstallTimePlayAsset::ReadStrings(const std::string& path) {
    const ZipPack* pack = PackWith(path);
    // A missing file counts as empty text and gives no lines.
    return ResourceHelper::SplitTextToLines(pack ? pack->GetEntryData(folder + path).value_or("") : "");
}

std::shared_ptr<const ZipPack> GoogleInstallTimePlayAsset::CreateStoredZipPack(const std::string& path) {
    const ZipPack* pack = PackWith(path);
    return pack ? pack->OpenFromUncompressedZipPack(folder + path) : nullptr;
}

}  // namespace DeduzUrazod
