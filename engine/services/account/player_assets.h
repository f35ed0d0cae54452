// Backups of the player's progress on the backend, which are found again by the accounts that the player signs in with.
#pragma once
#include <memory>
#include <string>
#include <utility>

#include "engine/services/account/auth_service.h"

namespace DeduzUrazod {

class IPlayerAssetService {
  public:
    virtual ~IPlayerAssetService() = default;
    // `metadata` identifies the player and their progress. It is sent in the URL, so it must not contain secrets.
    virtual Task<ServiceResponse> GetSave(Json::Object metadata) = 0;
    virtual Task<ServiceResponse> Put(std::string app, std::string contentType, std::string extension,
                                      Json::Object metadata, std::string assetBytes) = 0;
    virtual Task<ServiceResponse> RemoveAllAssets() = 0;
};

class PlayerAssetService final : public ServiceClient, public IPlayerAssetService {
  public:
    PlayerAssetService(std::shared_ptr<IAuthService> account, std::string userId)
        : ServiceClient("assets", "/prod"), account_(std::move(account)), userId_(std::move(userId)) {}

    Task<ServiceResponse> GetSave(Json::Object metadata) override;
    Task<ServiceResponse> Put(std::string app, std::string contentType, std::string extension, Json::Object metadata,
                              std::string assetBytes) override;
    Task<ServiceResponse> RemoveAllAssets() override;

  private:
    std::string Token() const override { return account_->AuthToken(); }
    Task<bool> NewSession() override { return account_->GenerateToken(); }
    Task<ServiceResponse> SendRegistered(ServiceRequest request);

    const std::shared_ptr<IAuthService> account_;
    const std::string userId_;
};

}  // namespace DeduzUrazod
