#pragma once
#include <cstdint>
#include <string>

namespace DeduzUrazod {

// By what the stores know the program.
class IConfiguration {
  public:
    virtual ~IConfiguration() = default;
    virtual const std::string& GoogleInappBillingKey() const = 0;
    virtual int64_t IOSAppStoreID() const = 0;
};

}  // namespace DeduzUrazod
