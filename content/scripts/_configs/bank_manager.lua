-- What the shop sells for money, shelf by shelf. A product is called after its price; `Price` is told in cents. A diamond
-- is worth five energy.
import("Game", "Game")

-- What events sell: their windows tell what is in it.
local deals = {
  { Sku = "golden_pass.4_99", Price = 499, NoReward = true }, { Sku = "mine_pass.4_99", Price = 499, NoReward = true },
  { Sku = "piggy_bank.2_99", Price = 299 }, { Sku = "films.2_99", Price = 299 },
  { Sku = "parcels_1.0_99", Price = 99 }, { Sku = "parcels_2.1_99", Price = 199 },
  { Sku = "parcels_3.4_99", Price = 499 }, { Sku = "dice_tickets.1_99", Price = 199 },
  { Sku = "sparks.1_99", Price = 199 },
}

ProductGroups = {
  { Type = ProductGroupType.StarterPack,  -- with it, films between two things are over
    Items = { { Sku = "starter.2_99", Price = 299, Content = { diamonds = 300, energy = 200 } } } },
  { Type = ProductGroupType.MergeGameItemsShop },  -- merge_game/merge_game_shop.lua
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
