// A shop without products, for tests of classes that use the shop.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/shop/bank_manager.h"

namespace Game {

// Stands in for the real shop by finding no products, refusing purchases and keeping no counts, so
// that classes which ask the Container for an IBankManager can run in tests in which nothing is
// bought.
struct ClosedShop final : IBankManager {
    std::vector<std::shared_ptr<IProductGroup>> ProductGroups() const override { return {}; }
    std::shared_ptr<IStoreContent> FindStoreProduct(const std::string&) const override { return nullptr; }
    std::shared_ptr<IBestDealStoreContent> FindBestDeal(const std::string&) const override { return nullptr; }
    // The empty value means that there is no state at all, which is not the same as one that
    // reports a failure.
    std::optional<PaymentState> InitState() const override { return {}; }
    void InitStore() override {}
    void ShowInitErrorWindow() override {}
    bool HasActiveTransaction() const override { return false; }
    bool Purchase(const std::shared_ptr<IStoreContent>&) override { return false; }
    void RestorePurchases() override {}
    // Empty for an unknown amount, unlike GetCount(), which has to name a number and says 0.
    std::optional<int> GetAmount(const std::string&) const override { return {}; }
    bool ModifyAmount(const std::string&, int) override { return false; }
    int GetCount(Counter) const override { return 0; }
    void SetCount(Counter, int) override {}

  protected:
    std::shared_ptr<IProductGroup> FindGroup(ProductGroupType) const override { return nullptr; }
    void LogMissingGroup(ProductGroupType, const std::string&) const override {}
};

}  // namespace Game
