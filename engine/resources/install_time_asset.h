// The asset pack "Main", which the store delivers together with the game.
#pragma once
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/base/task.h"
#include "platform/kits/asset_pack.h"
#include "platform/zip/zip_pack.h"

namespace DeduzUrazod {

class IGoogleInstallTimePlayAsset {
  public:
    virtual ~IGoogleInstallTimePlayAsset() = default;
    virtual bool IsActive() const = 0;      // whether this build has such a pack
    virtual bool IsReady() const = 0;       // whether it is available
    virtual Task<bool> WaitForAsset() = 0;  // returns whether it is available

    // Read single files of the pack, named as in the manifest. Content offers its assets and packs.
    virtual std::optional<std::string> ReadString(const std::string& path) = 0;  // logs an error if that fails
    virtual std::vector<std::string> ReadStrings(const std::string& path) = 0;   // the lines that aren't empty
    virtual std::shared_ptr<const ZipPack> CreateStoredZipPack(const std::string& path) = 0;  // null if that fails
};

class GoogleInstallTimePlayAsset final : public Owner, public IGoogleInstallTimePlayAsset {
  public:
    // `flag` is the content of the file that marks builds with such a pack, and `file` is where the store puts it.
    GoogleInstallTimePlayAsset(const std::optional<std::string>& flag, std::filesystem::path file);

    bool IsActive() const override { return request_.has_value(); }
    bool IsReady() const override { return request_ && request_->GetStatus() == AssetPack::Status::Available; }
    Task<bool> WaitForAsset() override;
    std::optional<std::string> ReadString(const std::string& path) override;
    std::vector<std::string> ReadStrings(const std::string& path) override;
    std::shared_ptr<const ZipPack> CreateStoredZipPack(const std::string& path) override;

  private:
    const ZipPack* PackWith(const std::string& path);  // null before it is available, which is an error

    std::optional<AssetPack> request_;
    std::filesystem::path file_;
    std::shared_ptr<const ZipPack> pack_;
};

}  // namespace DeduzUrazod
