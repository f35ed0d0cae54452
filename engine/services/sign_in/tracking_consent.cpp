/*
 * Reads the system's tracking permission, asks the player while it is undecided, and keeps the
 * status in one variable for the whole process. TryCreateAndRequest() starts Request(), which
 * updates it; the static getters return the last status without asking the system.
 */
#include "engine/services/sign_in/tracking_consent.h"

#include "engine/logging/logger.h"
#include "platform/kits/tracking_consent.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

using tracking_consent::Status;
const VortaLog log = LogManager::GetLogger("AppTrackingTransparencyHandler");
Status theStatus = Status::NotDetermined;

}  // namespace

bool AppTrackingTransparencyHandler::IsAuthorized() { return theStatus == Status::Authorized; }

std::string AppTrackingTransparencyHandler::AuthorizationStatus() {
    return EnumerationText(typeOf<Status>, static_cast<int>(theStatus));
}

Task<> AppTrackingTransparencyHandler::Request(Action<bool> onComplete) {
    // The status isn't touched here, so without support it stays NotDetermined and IsAuthorized()
    // stays false.
    if (!tracking_consent::IsSupported()) co_return onComplete(false);
    theStatus = tracking_consent::GetStatus();
    log.Info("Current authorization status: {}", AuthorizationStatus());
    // Remembered now because the request overwrites the status. It tells whether the player was
    // asked, not what they chose: a refusal just now also passes true.
    const bool isAsked = theStatus == Status::NotDetermined;
    if (isAsked) {
        theStatus = co_await tracking_consent::Request();
        log.Info("New authorization status: {}", AuthorizationStatus());
    }
    log.Info("IDFA: {}", tracking_consent::GetAdvertisingId());
    onComplete(isAsked);
}

void AppTrackingTransparencyHandler::Describe() {
    Class<AppTrackingTransparencyHandler> c("DeduzUrazod.AppTrackingTransparencyHandler");
    c.bases<Component>();
    c.staticProperty("IsAuthorized", &AppTrackingTransparencyHandler::IsAuthorized);
    c.staticProperty("AuthorizationStatus", &AppTrackingTransparencyHandler::AuthorizationStatus);
    c.method("TryCreateAndRequest", &AppTrackingTransparencyHandler::TryCreateAndRequest);
}

}  // namespace DeduzUrazod
