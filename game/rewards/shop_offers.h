#pragma once

namespace Game {

// Tells other modules whether the shop has offers. Without any, players who lack something aren't sent there.
class IShopOffers {
  public:
    virtual ~IShopOffers() = default;
    virtual bool HasOffers() const = 0;
};

}  // namespace Game
