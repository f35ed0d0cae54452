/*
 * Keeps the receipts of finished purchases in a queue on disk and sends them to the backend one at
 * a time. Add stores a receipt and tries to start a run, in which ValidateAll repeatedly takes a
 * receipt from Next and gives it to Validate. Validate asks the provider, lets the listeners of
 * the PaymentManager judge the answer, and then removes the receipt. A receipt that gets no
 * answer, or whose answer is vetoed, stays in the file for a later run.
 */
#include "engine/services/payments/receipt_validation.h"

#include "engine/core/app_paths.h"
#include "engine/logging/logger.h"
#include "engine/services/payments/payment_analytics.h"
#include "engine/services/payments/payment_manager.h"
#include "engine/services/requests/network_reachability.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("PaymentValidationManager");

}  // namespace

ValidationRequestModel::ValidationRequestModel(const PaymentResult& result) : PaymentId(result.paymentId) {
    if (result.transaction) {
        IapId = result.transaction->Id;
        Sku = result.transaction->Sku;
        Attribution = result.transaction->Attribution;
    }
    // Exactly one of the two receipt fields is filled. Receipt() relies on this: it returns
    // ReceiptBase64 only while ReceiptDict is null.
    if (const std::string* text = result.receipt.AsText())
        ReceiptBase64 = *text;
    else
        ReceiptDict = result.receipt;
}

void ValidationRequestModel::Describe() {
    Class<ValidationRequestModel> c("DeduzUrazod.PaymentSystem.ValidationRequestModel");
    c.field("IapId", &ValidationRequestModel::IapId).json("iapId").always();
    c.field("Sku", &ValidationRequestModel::Sku).json("sku").always();
    c.field("PaymentId", &ValidationRequestModel::PaymentId).json("pid");
    c.field("ReceiptDict", &ValidationRequestModel::ReceiptDict).hidden().json("rcdict");
    c.field("ReceiptBase64", &ValidationRequestModel::ReceiptBase64).json("rcb64");
    c.field("Attribution", &ValidationRequestModel::Attribution).hidden().json("attribution");
}

PaymentValidationManager::PaymentValidationManager(std::string paymentService, PaymentManager& manager)
    : paymentService_(std::move(paymentService)),
      manager_(manager),
      queue_(InListFile(AppPaths::PersistentData() / "payment_validation.json")) {
    // Add still queues receipts in this case. TryStartValidation looks for the provider again at
    // each call, so they can be sent once there is one.
    if (!Container::Find<IValidationRequestProvider>())
        log.Error("Validation check is enabled but there is no way to execute the validation request");
}

// A purchase that is reported again because the game was killed is queued only once.
void PaymentValidationManager::Add(const ValidationRequestModel& model) {
    const auto isSame = [&](const auto& waiting) { return waiting->PaymentId == model.PaymentId; };
    if (std::ranges::none_of(*queue_, isSame)) {
        queue_->push_back(std::make_shared<ValidationRequestModel>(model));
        // Saved before the validation starts, so a receipt survives if the game is killed during
        // the request.
        queue_.Save();
    }
    TryStartValidation();
}

bool PaymentValidationManager::TryStartValidation() {
    // A second run must not start beside the first, or both would send the same receipts. A
    // receipt added during a run isn't missed, since ValidateAll searches the queue again after
    // each answer.
    const bool canStart = validating_.IsDone() && !queue_->empty() && Container::Find<IValidationRequestProvider>() &&
                          Container::Get<INetworkReachabilityService>()->IsNetworkReachable();
    if (canStart) validating_ = ValidateAll();
    return canStart;
}

// Returns the first receipt that wasn't sent yet.
std::shared_ptr<ValidationRequestModel> PaymentValidationManager::Next(const std::set<std::string>& asked) const {
    const auto isNew = [&](const auto& waiting) { return !asked.contains(waiting->IapId); };
    const auto found = std::ranges::find_if(*queue_, isNew);
    return found == queue_->end() ? nullptr : *found;
}

// Includes receipts that are added meanwhile. One without an answer doesn't block the others.
Task<> PaymentValidationManager::ValidateAll() {
    std::set<std::string> asked;
    // With receipts A and B queued and a connection error for A, the set holds A, so Next returns
    // B and then null. A is sent again in the next run, which starts with an empty set; without
    // the set, this loop would retry A endlessly.
    for (auto next = Next(asked); next; next = Next(asked)) {
        asked.insert(next->IapId);
        co_await Validate(next);
    }
}

Task<> PaymentValidationManager::Validate(std::shared_ptr<ValidationRequestModel> receipt) {
    const auto status = [receipt](const char* name, const std::string& source, const std::string& id) {
        PaymentAnalytics::IapStatus(receipt->Sku, name, source, id, receipt->Attribution);
    };
    status("validation_start", receipt->PaymentId, receipt->IapId);
    ValidationResponse response{.iapId = receipt->IapId};
    if (const auto product = manager_.FindProduct(receipt->Sku)) {
        const auto server = Container::Get<IValidationRequestProvider>();
        response = co_await server->Execute(paymentService_, product->Type(), *receipt);
    } else {
        log.Error("Product \"{}\" is not found", receipt->Sku);
    }
    status("validation_completed", EnumerationText(typeOf<ValidationResult>, static_cast<int>(response.result)),
           response.iapId);
    if (response.result == ValidationResult::ConnectionError) co_return;
    if (!manager_.OnFinishValidation.RaiseWithVeto(*receipt, response.result)) co_return;  // it stays queued
    // Compares pointers, so exactly this entry goes. The coroutine holds its own shared pointer,
    // which keeps the receipt alive after the removal.
    std::erase(*queue_, receipt);
    queue_.Save();
}

}  // namespace DeduzUrazod
