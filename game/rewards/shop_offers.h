#pragma once

namespace Game {

// The shop, as those see it who lack something. Without offers nobody is sent there.
class IShopOffers {
  public:
    virtual ~IShopOffers() = default;
    virtual bool HasOffers() const = 0;
};

}  // namespace Game
