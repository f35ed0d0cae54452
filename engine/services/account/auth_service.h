// The player's account with the makers. It is made by itself when it is first needed; nobody signs in to it.
#pragma once
#include "engine/services/requests/service_client.h"
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {

struct PurchaseMakeResponse {
    RequestResult result = RequestResult::ApiError;
    std::string status;  // the verdict on the receipt
    std::string iapId;
    int httpStatus = 0;
};
struct PurchaseInfoResponse {
    RequestResult result = RequestResult::ApiError;
    bool isValidated = false;
    std::optional<bool> isCanceled, isExpired;
    std::optional<int64_t> expirationDate;
};

class IAuthService {
  public:
    virtual ~IAuthService() = default;
    virtual bool IsRegistered() const = 0;
    virtual Task<RequestResult> TryRegister() = 0;  // at once when already registered
    virtual std::string AuthToken() const = 0;      // nobody may log it
    virtual Task<bool> GenerateToken() = 0;
    // For services that know the player by this account: registers the player first.
    virtual Task<ServiceAnswer> PerformRequest(ServiceRequest request) = 0;

    // The receipt is the store's.
    virtual Task<PurchaseMakeResponse> MakePurchase(std::string sku, bool subscription, Json receipt,
                                                    std::string userId, std::string iapId) = 0;
    virtual Task<PurchaseInfoResponse> GetPurchaseInfo(std::string sku, bool subscription, Json receipt) = 0;
};

class AuthService final : public ServiceClient, public IAuthService {
  public:
    // `appName`: the game's with the makers. `keyFile`: see sealed.h.
    AuthService(std::string appName, std::string userId, Preferences& preferences,
                const std::filesystem::path& keyFile);
    // Whether the stored passwords can't be opened any more, because the key is gone. False where there are none.
    static bool HasLostSecrets(Preferences& preferences, const std::filesystem::path& keyFile);

    bool IsRegistered() const override { return !AuthToken().empty(); }
    Task<RequestResult> TryRegister() override;
    std::string AuthToken() const override;
    Task<bool> GenerateToken() override { return Renew(); }
    Task<ServiceAnswer> PerformRequest(ServiceRequest request) override;
    Task<PurchaseMakeResponse> MakePurchase(std::string sku, bool subscription, Json receipt, std::string userId,
                                            std::string iapId) override;
    Task<PurchaseInfoResponse> GetPurchaseInfo(std::string sku, bool subscription, Json receipt) override;

  private:
    using UserProperties = std::map<std::string, std::string>;  // "jwt"
    std::string Token() const override { return AuthToken(); }
    Task<bool> NewSession() override;
    ServiceRequest Registration(const std::string& password) const;
    Task<RequestResult> Register();
    std::string Password();
    bool KeepToken(ServiceAnswer& answer);

    const std::string appName_, userId_;
    PersistedJson<std::map<std::string, UserProperties>> users_;
    PersistedJson<std::map<std::string, std::string>> secrets_;  // of this installation, by user
    Task<RequestResult> registration_;
};

}  // namespace DeduzUrazod
