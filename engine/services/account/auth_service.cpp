#include "engine/services/account/auth_service.h"

#include "engine/core/app_global.h"
#include "engine/services/account/sealed.h"
#include "platform/base/log.h"
#include "platform/digests/digests.h"
#include "platform/kits/store.h"
#include "platform/outside/environment.h"
#include "platform/preferences/preferences.h"

namespace DeduzUrazod {
namespace {

JsonStorage SecretsIn(Preferences& preferences, const std::filesystem::path& keyFile) {
    return Sealed(InPreference(preferences, "_@AuthService.Secrets@_"), keyFile);
}

// Returns the password in the format that the server has always used: the reversed player id, XORed with the secret.
std::string PasswordOf(const std::string& userId, const std::string& secret) {
    std::string password = "\x17" + std::string(userId.rbegin(), userId.rend()) + "\x2D";
    for (size_t i = 0; i < password.size(); ++i)
        password[i] = static_cast<char>(password[i] ^ secret[i % secret.size()]);
    return digests::Base64(password);
}

bool IsRefused(const ServiceResponse& response) {
    return !response.IsSuccess() && response.status >= 400 && response.status < 500;
}

Json::Object PurchaseMembers(const std::string& sku, bool subscription, const Json& receipt) {
    return {{"packageName", TheEnvironment().device.package},
            {"platform", store::Name},
            {"sku", sku},
            {"sandbox", AppGlobal::IsSandbox()},
            {"subscription", subscription},
            {"receipt", receipt}};
}

PurchaseInfoResponse InfoIn(const ServiceResponse& response) {
    return {.result = response.result,
            .isValidated = response.body["isValidated"].Maybe<bool>().value_or(false),
            .isCanceled = response.body["isCanceled"].Maybe<bool>(),
            .isExpired = response.body["isExpired"].Maybe<bool>(),
            .expirationDate = response.body["expirationDate"].Maybe<int64_t>()};
}

}  // namespace

AuthService::AuthService(std::string appName, std::string userId, Preferences& preferences,
                         const std::filesystem::path& keyFile, std::string formerSecret)
    : ServiceClient("accounts", "/prod"),
      appName_(std::move(appName)),
      userId_(std::move(userId)),
      formerSecret_(std::move(formerSecret)),
      users_(Sealed(InPreference(preferences, "_@AuthService@_"), keyFile)),
      secrets_(SecretsIn(preferences, keyFile)) {
    Password();  // stored before the first request, so that no backup of the device has the player's ID without it
}

bool AuthService::HasLostSecrets(Preferences& preferences, const std::filesystem::path& keyFile) {
    return SecretsIn(preferences, keyFile).read() == "";
}

std::string AuthService::AuthToken() const {
    const auto user = users_->find(userId_);
    if (user == users_->end()) return {};
    const auto token = user->second.find("jwt");
    return token == user->second.end() ? std::string() : token->second;
}

// The secret never leaves the device, so nobody else can know the password. It must be stored before the server
// receives the password; returns an empty string if that fails. Earlier versions had one secret for all accounts, and the
// server still expects that password for theirs.
std::string AuthService::Password() {
    std::string& secret = (*secrets_)[userId_];
    if (secret.empty() && IsRegistered() && !formerSecret_.empty()) return PasswordOf(userId_, formerSecret_);
    if (secret.empty()) {
        secret = digests::Hex(digests::RandomBytes(18));
        if (!secrets_.Save()) {
            secret.clear();
            return "";
        }
    }
    return PasswordOf(userId_, secret);
}

Task<RequestResult> AuthService::TryRegister() {
    if (registration_.IsDone()) registration_ = Register();
    return registration_;
}

ServiceRequest AuthService::Registration(const std::string& password) const {
    return {.method = "POST",
            .path = "/user/register",
            .members = {{"app", appName_}, {"name", userId_}, {"pass", password}},
            .renews = false};
}

ServiceRequest AuthService::LogIn(const std::string& password) const {
    return {
        .method = "POST", .path = "/user/token", .members = {{"name", userId_}, {"pass", password}}, .renews = false};
}

// If the name is taken, an earlier version may have registered this player, and the token was lost since.
Task<RequestResult> AuthService::Register() {
    if (IsRegistered()) co_return RequestResult::Success;
    const std::string password = Password();
    if (password.empty()) co_return RequestResult::ApiError;
    ServiceResponse response = co_await Send(Registration(password));
    if (IsRefused(response) && !formerSecret_.empty()) {
        response = co_await Send(LogIn(PasswordOf(userId_, formerSecret_)));
        if (response.IsSuccess()) {  // Password() returns the former one from now on
            secrets_->erase(userId_);
            secrets_.Save();
        }
    }
    KeepToken(response);
    co_return response.result;
}

Task<bool> AuthService::NewSession() {
    const std::string password = IsRegistered() ? Password() : "";
    if (password.empty()) {
        LogError("AuthService: GenerateNewSession: User is not registered");
        co_return false;
    }
    ServiceResponse response = co_await Send(LogIn(password));
    // Registers again if the server refuses: one that has lost its accounts would otherwise reject this player forever.
    if (IsRefused(response)) response = co_await Send(Registration(password));
    co_return KeepToken(response);
}

bool AuthService::KeepToken(ServiceResponse& response) {
    if (!response.IsSuccess()) return false;
    (*users_)[userId_]["jwt"] = response.body.TextOf("jwt");
    users_.Save();
    return IsRegistered();
}

Task<ServiceResponse> AuthService::PerformRequest(ServiceRequest request) {
    const RequestResult registration = co_await TryRegister();
    if (registration != RequestResult::Success) co_return ServiceResponse{.result = registration};
    co_return co_await Send(std::move(request));
}

Task<PurchaseMakeResponse> AuthService::MakePurchase(std::string sku, bool subscription, Json receipt,
                                                     std::string userId, std::string iapId) {
    ServiceRequest request{
        .method = "POST", .path = "/purchase/make", .members = PurchaseMembers(sku, subscription, receipt)};
    request.members.push_back({"user_uuid", userId});
    request.members.push_back({"iap_uuid", iapId});
    const ServiceResponse response = co_await PerformRequest(std::move(request));
    co_return PurchaseMakeResponse{response.result, response.body.TextOf("status"), response.body.TextOf("iapId"),
                                   response.status};
}

Task<PurchaseInfoResponse> AuthService::GetPurchaseInfo(std::string sku, bool subscription, Json receipt) {
    const ServiceResponse response = co_await PerformRequest(
        {.method = "POST", .path = "/purchase/info", .members = PurchaseMembers(sku, subscription, receipt)});
    co_return InfoIn(response);
}

}  // namespace DeduzUrazod
