// A product as the store describes it.
#pragma once
#include <optional>
#include <string>

namespace DeduzUrazod {

class IInAppProduct {
  public:
    virtual ~IInAppProduct() = default;
    virtual const std::string& Sku() const = 0;
    virtual const std::string& Title() const = 0;
    virtual const std::string& Description() const = 0;
    virtual const std::string& LocalizedPrice() const = 0;  // "1,99 €"
    virtual const std::string& PriceCurrencyCode() const = 0;
    virtual std::optional<float> Price() const = 0;
};

}  // namespace DeduzUrazod
