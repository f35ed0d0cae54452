// The part of the shop that earlier modules use.
#pragma once

namespace Game {

enum class ProductGroupType { Diamonds = 0, StarterPack = 1, MergeGameItemsShop = 2, BestDeals = 3 };

// Lets other modules check whether the shop has offers before they send the player there.
class IShopOffers {
  public:
    virtual ~IShopOffers() = default;
    virtual bool HasOffers() const = 0;
};

}  // namespace Game
