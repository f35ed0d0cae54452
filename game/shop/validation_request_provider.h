// Has receipts validated by the backend, for the player's account.
#pragma once
#include <string>

#include "engine/services/payments/receipt_validation.h"

namespace Game {

class ValidationRequestProvider final : public Owner, public DeduzUrazod::IValidationRequestProvider {
  public:
    Task<DeduzUrazod::ValidationResponse> Execute(std::string paymentService, DeduzUrazod::InAppProductType type,
                                                  DeduzUrazod::ValidationRequestModel request) override;
    static void Describe();
};

}  // namespace Game
