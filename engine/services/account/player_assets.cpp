/*
 * Sends the requests that fetch, store and delete a player's saved assets. Arguments are checked
 * for being empty before any network use; then SendRegistered makes sure that the account exists
 * and passes the request to Send. The token and its renewal come from the same account object, so
 * this class keeps no session of its own.
 */
#include "engine/services/account/player_assets.h"

#include "engine/core/app_global.h"
#include "platform/base/log.h"
#include "platform/digests/scrambled.h"
#include "platform/kits/store.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {
namespace {

// GetSave and Put both send their metadata through this, so a change here affects saving and
// finding alike.
std::string Encoded(const Json::Object& metadata) { return digests::Scrambled(Json(metadata).ToText()); }

// Stands in for a request that isn't made: logs the reason and returns a default response.
ServiceResponse Refuse(std::string_view why) {
    LogError("PlayerAssetService: {}", why);
    return {};
}

}  // namespace

Task<ServiceResponse> PlayerAssetService::SendRegistered(ServiceRequest request) {
    const RequestResult registration = co_await account_->TryRegister();
    // Passes on why the registration failed, so the caller sees that result although the request
    // was never sent.
    if (registration != RequestResult::Success) co_return ServiceResponse{.result = registration};
    co_return co_await Send(std::move(request));
}

Task<ServiceResponse> PlayerAssetService::GetSave(Json::Object metadata) {
    if (metadata.empty()) co_return Refuse("Incorrect argument metadata");
    co_return co_await SendRegistered({.method = "GET", .path = "/assets/save", .members = {{"m", Encoded(metadata)}}});
}

Task<ServiceResponse> PlayerAssetService::Put(std::string app, std::string contentType, std::string extension,
                                              Json::Object metadata, std::string assetBytes) {
    if (assetBytes.empty()) co_return Refuse("assetBytes is null or empty");
    if (app.empty()) co_return Refuse("Incorrect argument app");
    // The id is fixed at construction, so an empty one makes this object refuse every Put.
    if (userId_.empty()) co_return Refuse("Incorrect argument userId");
    if (contentType.empty()) co_return Refuse("Incorrect argument contentType");
    if (extension.empty()) co_return Refuse("Incorrect argument extension");
    if (metadata.empty()) co_return Refuse("Incorrect argument metadata");
    co_return co_await SendRegistered({.method = "PUT",
                                       .path = "/assets",
                                       .members = {{"app", app},
                                                   {"uid", userId_},
                                                   {"p", AppGlobal::IsSandbox() ? "_dev" : store::Name},
                                                   {"ct", contentType},
                                                   {"ext", extension},
                                                   {"m", Encoded(metadata)},
                                                   {"v", TheEnvironment().device.version}},
                                       .bytes = std::move(assetBytes),
                                       .tokenInAddress = true});
}

Task<ServiceResponse> PlayerAssetService::RemoveAllAssets() {
    // The id is the last part of the path; an empty one would leave "/assets/", which names no
    // player.
    if (userId_.empty()) co_return Refuse("Player ID is null or empty");
    co_return co_await SendRegistered({.method = "DELETE", .path = "/assets/" + userId_});
}

}  // namespace DeduzUrazod
