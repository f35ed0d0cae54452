// A product as the store describes it.
#pragma once
#include <optional>
#include <string>
#include <utility>

#include "platform/base/namespace.h"

namespace pond {
class Text;
}

namespace DeduzUrazod {

enum class InAppProductType { Consumable = 0, NonConsumable = 1, Subscription = 2 };
enum class SubscriptionPaymentMode { NotAvailable = 0, PayAsYouGo = 1, PayUpFront = 2, FreeTrial = 3 };

// The duration of a subscription, and its introductory offer. Periods are in the store's format, such as "P1M".
struct SubscriptionTerms {
    std::string SubscriptionPeriod, FreeTrialPeriod;
    SubscriptionPaymentMode IntroductoryMode = SubscriptionPaymentMode::NotAvailable;
    std::string IntroductoryPricePeriod;
    int IntroductoryPriceCycles = 0;  // the number of introductory periods
    std::string LocalizedIntroductoryPrice;
    float IntroductoryPrice = 0;
};

class IInAppProduct {
  public:
    virtual ~IInAppProduct() = default;
    virtual const std::string& Sku() const = 0;
    virtual const std::string& Title() const = 0;
    virtual const std::string& Description() const = 0;
    virtual const std::string& LocalizedPrice() const = 0;  // "1,99 €"
    virtual InAppProductType Type() const { return InAppProductType::Consumable; }
    virtual const std::string& PriceCurrencyCode() const = 0;
    virtual std::optional<float> Price() const = 0;
    virtual const SubscriptionTerms* Terms() const { return nullptr; }  // null unless it is a subscription
    // Whether the player owns this product, so that it isn't sold again. Consumables are never owned.
    virtual bool Purchased() const = 0;
    virtual void SetPurchased(bool isPurchased) = 0;

    // Shows the price with characters that the text's font has: "1,99 PLN" if the font lacks the currency symbol.
    void SetLocalizedPrice(Text& text) const;
};

struct InAppProductFacts {
    std::string sku, title, description, localizedPrice;
    InAppProductType type = InAppProductType::Consumable;
    std::string currency;
    std::optional<float> price;
    std::optional<SubscriptionTerms> terms = {};
    bool isPurchased = false;
};

class BaseInAppProduct final : public IInAppProduct {
  public:
    explicit BaseInAppProduct(InAppProductFacts facts) : facts_(std::move(facts)) {}
    const std::string& Sku() const override { return facts_.sku; }
    const std::string& Title() const override { return facts_.title; }
    const std::string& Description() const override { return facts_.description; }
    const std::string& LocalizedPrice() const override { return facts_.localizedPrice; }
    InAppProductType Type() const override { return facts_.type; }
    const std::string& PriceCurrencyCode() const override { return facts_.currency; }
    std::optional<float> Price() const override { return facts_.price; }
    const SubscriptionTerms* Terms() const override { return facts_.terms ? &*facts_.terms : nullptr; }
    bool Purchased() const override { return facts_.isPurchased && facts_.type != InAppProductType::Consumable; }
    void SetPurchased(bool isPurchased) override { facts_.isPurchased = isPurchased; }

  private:
    InAppProductFacts facts_;
};

}  // namespace DeduzUrazod
