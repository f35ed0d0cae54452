/*
 * Sends one receipt to the account service and turns the reply into a ValidationResult. Execute
 * reads the verdict from the reply's status text through ResultOf, then uses the HTTP status to
 * decide whether a failed request still counts as an answer. A ConnectionError made here carries
 * the IapId of the request, any other result the one from the response.
 */
#include "game/shop/validation_request_provider.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "engine/services/account/auth_service.h"
#include "game/settings/player_id.h"
#include "platform/app/app.h"
#include "platform/base/texts.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game {

namespace {

const VortaLog log = LogManager::GetLogger("AuthServiceValidationRequest");

// Matches the text against the names of the listed results, ignoring case: "passed" gives Passed.
// Text that matches none gives Unknown, so a new result must be added to the list to be
// recognised.
ValidationResult ResultOf(std::string_view status) {
    using enum ValidationResult;
    for (const ValidationResult result :
         {Passed, Failed, NotVerified, HackerAttack, ConnectionError, DuplicatedTransaction}) {
        if (EqualIgnoringCase(EnumerationText(typeOf<ValidationResult>, static_cast<int>(result)), status))
            return result;
    }
    return Unknown;
}

}  // namespace

// Server errors count as a failed connection; so do timeouts, overload and an expired sign-in, unless the response has a
// verdict.
Task<ValidationResponse> ValidationRequestProvider::Execute(std::string paymentService, InAppProductType type,
                                                            ValidationRequestModel request) {
    if (!TheEnvironment().HasNetwork()) co_return {ValidationResult::ConnectionError, request.IapId};
    const bool isSubscription = type == InAppProductType::Subscription;
    const std::string player = PlayerId(app::TheApp().GetPreferences());
    const auto account = Container::Get<IAuthService>();
    // The parameters are taken by value, so they outlive this wait even if the caller's originals
    // don't.
    const PurchaseMakeResponse response =
        co_await account->MakePurchase(request.Sku, isSubscription, request.Receipt(), player, request.IapId);
    const ValidationResult verdict = ResultOf(response.status);
    constexpr std::array unseen{401, 408, 429};
    const bool isSeen =
        verdict != ValidationResult::Unknown || std::ranges::find(unseen, response.httpStatus) == unseen.end();
    // For failed requests: 400 without a verdict is a refusal and returns Unknown, 429 without one
    // becomes ConnectionError, 429 with "failed" returns Failed, and 503 becomes ConnectionError
    // whatever its text.
    const bool isRefused = response.httpStatus >= 400 && response.httpStatus < 500 && isSeen;
    const bool isError = response.result != RequestResult::Success;
    if (isError && TheEnvironment().HasNetwork())  // losing the network meanwhile isn't an error
        log.Error("{} [{}] {} {} {}", paymentService, request.IapId, request.Sku,
                  response.result == RequestResult::ApiError ? "ApiError" : "NetworkError", response.httpStatus);
    if (isError && !isRefused) co_return {ValidationResult::ConnectionError, request.IapId};
    co_return {verdict, response.iapId};
}

void ValidationRequestProvider::Describe() {
    Class<ValidationRequestProvider> c("Game.ValidationRequestProvider");
    c.bases<IValidationRequestProvider>();
    c.constructor<>();
}

}  // namespace Game
