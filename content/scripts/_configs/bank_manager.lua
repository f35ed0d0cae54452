-- What the shop sells for real money, by group. The end of an SKU is its price in dollars, `Price` is the same in
-- cents. One diamond is worth five energy. `Type = InAppProductType.Subscription` makes a product a subscription. `this`
-- is the shop, or nil while only the prices are read.
import("Game", "Game")
import("Game", "DeduzUrazod.PaymentSystem")

-- Sold by live events, whose windows show the content.
local deals = {
  { Sku = "golden_pass.4_99", Price = 499 }, { Sku = "mine_pass.4_99", Price = 499 },
  { Sku = "piggy_bank.0_99", Price = 99 }, { Sku = "films.0_99", Price = 99 },
  { Sku = "parcels_1.0_99", Price = 99 }, { Sku = "parcels_2.1_99", Price = 199 },
  { Sku = "parcels_3.4_99", Price = 499 }, { Sku = "dice_tickets.1_99", Price = 199 },
  { Sku = "sparks.1_99", Price = 199 },
  -- Former prices, which no window offers any more: a payment may take days. The store must keep these products, too.
  { Sku = "piggy_bank.2_99", Price = 299 }, { Sku = "films.2_99", Price = 299 },
}

ProductGroups = {
  { Type = ProductGroupType.StarterPack,  -- also ends interstitial ads
    Items = { { Sku = "starter.2_99", Price = 299, Content = { diamonds = 300, energy = 200 } } } },
  { Type = ProductGroupType.MergeGameItemsShop },  -- see merge_game/merge_game_shop.lua
  { Type = ProductGroupType.Diamonds,
    Items = {
      { Sku = "diamonds.1_99", Price = 199, Content = { diamonds = 90 } },
      { Sku = "diamonds.4_99", Price = 499, Content = { diamonds = 240 } },
      { Sku = "diamonds.9_99", Price = 999, Content = { diamonds = 520 } },
      { Sku = "diamonds.19_99", Price = 1999, Content = { diamonds = 1150 } },
      { Sku = "diamonds.49_99", Price = 4999, Content = { diamonds = 3100 } },
      { Sku = "diamonds.99_99", Price = 9999, Content = { diamonds = 6800 } },
    } },
  { Type = ProductGroupType.BestDeals, Items = deals },
}

function extern_GetProductPrices(prices)
  for _, group in ipairs(ProductGroups) do
    for _, product in ipairs(group.Items or {}) do prices:Add(product.Sku, product.Price) end
  end
end
