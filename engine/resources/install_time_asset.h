// The pack of content that the store delivers together with the game: "Main".
#pragma once
#include "platform/base/task.h"
#include "platform/kits/asset_pack.h"

namespace DeduzUrazod {

class IGoogleInstallTimePlayAsset {
  public:
    virtual ~IGoogleInstallTimePlayAsset() = default;
    virtual bool IsActive() const = 0;      // this build has its content from there
    virtual bool IsReady() const = 0;       // and it has arrived
    virtual Task<bool> WaitForAsset() = 0;  // whether it arrived
};

class GoogleInstallTimePlayAsset final : public Owner, public IGoogleInstallTimePlayAsset {
  public:
    // `flag` is the text of the file by which a build says that it has such a pack.
    explicit GoogleInstallTimePlayAsset(const std::optional<std::string>& flag);

    bool IsActive() const override { return request_.has_value(); }
    bool IsReady() const override { return request_ && request_->GetStatus() == AssetPack::Status::Available; }
    Task<bool> WaitForAsset() override;

  private:
    std::optional<AssetPack> request_;
};

}  // namespace DeduzUrazod
