// The app's ids and keys in the app stores. Only services of other platforms need them.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/base/namespace.h"

namespace pond {
class Json;
}

namespace DeduzUrazod {

class IConfiguration {
  public:
    virtual ~IConfiguration() = default;
    virtual const std::string& GoogleInappBillingKey() const = 0;
    virtual int64_t IOSAppStoreID() const = 0;
};

class TavroConfiguration final : public IConfiguration {
  public:
    explicit TavroConfiguration(int64_t iosAppStoreId) : iosAppStoreId_(iosAppStoreId) {}
    // Reads the built-in file "configs/NAME.json". Throws std::runtime_error if it is missing.
    explicit TavroConfiguration(std::string_view name);
    const std::string& GoogleInappBillingKey() const override { return billingKey_; }
    int64_t IOSAppStoreID() const override { return iosAppStoreId_; }

  private:
    std::string billingKey_;
    int64_t iosAppStoreId_;
};

// Returns Content::Settings(). Throws std::runtime_error if there are none.
Json ReadSettings(std::string_view name);

}  // namespace DeduzUrazod
