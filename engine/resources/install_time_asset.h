// The asset pack "Main", which the store delivers together with the game.
#pragma once
#include <optional>
#include <string>

#include "platform/base/task.h"
#include "platform/kits/asset_pack.h"

namespace DeduzUrazod {

class IGoogleInstallTimePlayAsset {
  public:
    virtual ~IGoogleInstallTimePlayAsset() = default;
    virtual bool IsActive() const = 0;      // whether this build has such a pack
    virtual bool IsReady() const = 0;       // whether it is available
    virtual Task<bool> WaitForAsset() = 0;  // returns whether it is available
};

class GoogleInstallTimePlayAsset final : public Owner, public IGoogleInstallTimePlayAsset {
  public:
    // `flag` is the content of the file that marks builds with such a pack.
    explicit GoogleInstallTimePlayAsset(const std::optional<std::string>& flag);

    bool IsActive() const override { return request_.has_value(); }
    bool IsReady() const override { return request_ && request_->GetStatus() == AssetPack::Status::Available; }
    Task<bool> WaitForAsset() override;

  private:
    std::optional<AssetPack> request_;
};

}  // namespace DeduzUrazod
