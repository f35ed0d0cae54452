// The player's account on the backend. It is registered automatically when it is first needed, without a sign-in.
#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <string>

#include "engine/services/requests/service_client.h"
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {

struct PurchaseMakeResponse {
    RequestResult result = RequestResult::ApiError;
    std::string status;  // result of the receipt's validation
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
    virtual Task<RequestResult> TryRegister() = 0;  // returns at once if already registered
    virtual std::string AuthToken() const = 0;      // must never be logged
    virtual Task<bool> GenerateToken() = 0;
    // Sends a request to a service that identifies the player by this account. Registers the player first.
    virtual Task<ServiceResponse> PerformRequest(ServiceRequest request) = 0;

    // `receipt` comes from the store.
    virtual Task<PurchaseMakeResponse> MakePurchase(std::string sku, bool subscription, Json receipt,
                                                    std::string userId, std::string iapId) = 0;
    virtual Task<PurchaseInfoResponse> GetPurchaseInfo(std::string sku, bool subscription, Json receipt) = 0;
};

class AuthService final : public ServiceClient, public IAuthService {
  public:
    // `appName` is the game's name on the backend. `keyFile`: see sealed.h. `formerSecret`: with which earlier versions
    // made the passwords of their accounts; new accounts never use it.
    AuthService(std::string appName, std::string userId, Preferences& preferences, const std::filesystem::path& keyFile,
                std::string formerSecret = {});
    // Returns true if there are stored passwords that can't be decrypted any more because the key is lost.
    static bool HasLostSecrets(Preferences& preferences, const std::filesystem::path& keyFile);

    bool IsRegistered() const override { return !AuthToken().empty(); }
    Task<RequestResult> TryRegister() override;
    std::string AuthToken() const override;
    Task<bool> GenerateToken() override { return Renew(); }
    Task<ServiceResponse> PerformRequest(ServiceRequest request) override;
    Task<PurchaseMakeResponse> MakePurchase(std::string sku, bool subscription, Json receipt, std::string userId,
                                            std::string iapId) override;
    Task<PurchaseInfoResponse> GetPurchaseInfo(std::string sku, bool subscription, Json receipt) override;

  private:
    using UserProperties = std::map<std::string, std::string>;  // "jwt"
    std::string Token() const override { return AuthToken(); }
    Task<bool> NewSession() override;
    ServiceRequest Registration(const std::string& password) const;
    ServiceRequest LogIn(const std::string& password) const;
    Task<RequestResult> Register();
    std::string Password();
    bool KeepToken(ServiceResponse& response);

    const std::string appName_, userId_, formerSecret_;
    PersistedJson<std::map<std::string, UserProperties>> users_;
    PersistedJson<std::map<std::string, std::string>> secrets_;  // of this installation, by user id
    Task<RequestResult> registration_;
};

}  // namespace DeduzUrazod
