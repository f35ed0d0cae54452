#include "engine/services/sign_in/tracking_consent.h"

#include "platform/types/describe.h"

namespace DeduzUrazod {

void AppTrackingTransparencyHandler::Describe() {
    Class<AppTrackingTransparencyHandler> c("DeduzUrazod.AppTrackingTransparencyHandler");
    c.bases<Component>();
    c.staticMethod("IsAuthorized", &AppTrackingTransparencyHandler::IsAuthorized);
    c.staticMethod("AuthorizationStatus", &AppTrackingTransparencyHandler::AuthorizationStatus);
    c.method("TryCreateAndRequest", &AppTrackingTransparencyHandler::TryCreateAndRequest);
}

}  // namespace DeduzUrazod
