#include "engine/services/sign_in/tracking_consent.h"

#include "platform/types/describe.h"

namespace DeduzUrazod {

void AppTrackingTransparencyHandler::Describe() {
    Class<AppTrackingTransparencyHandler> c("DeduzUrazod.AppTrackingTransparencyHandler");
    c.bases<Component>();
    c.staticProperty("IsAuthorized", &AppTrackingTransparencyHandler::IsAuthorized);
    c.staticProperty("AuthorizationStatus", &AppTrackingTransparencyHandler::AuthorizationStatus);
    c.method("TryCreateAndRequest", &AppTrackingTransparencyHandler::TryCreateAndRequest);
}

}  // namespace DeduzUrazod
