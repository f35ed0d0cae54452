// Has receipts validated by the backend, for the player's account.
#pragma once
#include <string>

#include "engine/services/payments/receipt_validation.h"

namespace Game {

class ValidationRequestProvider final : public Owner, public IValidationRequestProvider {
  public:
    Task<ValidationResponse> Execute(std::string paymentService, InAppProductType type,
                                     ValidationRequestModel request) override;
    static void Describe();
};

}  // namespace Game
