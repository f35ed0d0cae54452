#pragma once

namespace Game {

// Lets other modules check whether the shop has offers before they send the player there.
class IShopOffers {
  public:
    virtual ~IShopOffers() = default;
    virtual bool HasOffers() const = 0;
};

}  // namespace Game
