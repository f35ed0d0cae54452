// The player's location, derived from the network address. Scripts create the service and query it.
#pragma once
#include <map>
#include <string>

#include "platform/base/task.h"

namespace DeduzUrazod {

class IPlayerPropertiesProvider {
  public:
    virtual ~IPlayerPropertiesProvider() = default;
    virtual const std::string& City() const = 0;
    virtual const std::string& Country() const = 0;
    virtual const std::string& CountryCode() const = 0;
    virtual Task<> FetchLocation() = 0;                                   // does nothing once it is known
    virtual std::map<std::string, std::string> ToDictionary() const = 0;  // known values only: "city", "country" ...
};

class PlayerPropertiesProvider final : public Owner, public IPlayerPropertiesProvider {
  public:
    const std::string& City() const override { return city_; }
    const std::string& Country() const override { return country_; }
    const std::string& CountryCode() const override { return countryCode_; }
    Task<> FetchLocation() override;
    std::map<std::string, std::string> ToDictionary() const override;
    static void Describe();

  private:
    void Read(const std::string& answer);
    std::string city_, country_, countryCode_;
    bool isKnown_ = false;
};

}  // namespace DeduzUrazod
