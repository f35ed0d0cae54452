-- Today's offers for the merge board: six items for diamonds. Items for open orders come first, but one level too low:
-- the last merge is left to the player. Only items of chains that the player already knows are sold.
import("Game", "Game.MergeGames.MergeGame")

function extern_FetchShopSettitngs()
  this.ShownAfterLevel = 5
  this.ResetPriceDiamonds = 10
end

-- By the item's level, about the price of the energy for it. If the item's bubble costs more, that price applies.
local prices = { 1, 1, 1, 2, 3, 5, 10, 20, 40, 80 }
-- { key, price, count }: one of these each day
local tools = { { "sA1", 12, 1 }, { "jA1", 25, 1 } }
local parcel = { "bA1", 4, 3 }

local function shuffled(list)
  for i = #list, 2, -1 do
    local j = math.random(i)
    list[i], list[j] = list[j], list[i]
  end
  return list
end

function extern_GetShopItems(level, orders, wares, keysOnBoard, topKeys, bubblePrices)
  local last, chains = {}, {}
  for _, key in each(topKeys) do
    local chain, levels = key:match "^(a%a)(%d+)$"
    if chain then
      last[chain], chains[#chains + 1] = math.tointeger(tonumber(levels)), chain
    end
  end
  shuffled(chains)

  local sold = {}
  local function sell(chain, itemLevel)
    local key = chain .. itemLevel
    if sold[key] or itemLevel < 3 then return false end
    sold[key] = true
    local bubble = bubblePrices:Contains(key) and bubblePrices[key] or 0
    local count = itemLevel < 6 and 3 or itemLevel < 8 and 2 or 1
    wares:Add(MergeGameContent(key, math.max(prices[itemLevel], bubble), count))
    return true
  end

  -- Two items for open orders, one level below the ordered one
  local ordered = {}
  for _, order in each(orders) do
    for _, item in each(order.Items) do
      if last[item.Type] then ordered[#ordered + 1] = { item.Type, item.Level - 1 } end
    end
  end
  local count = 0
  for _, item in ipairs(shuffled(ordered)) do
    if count < 2 and sell(item[1], item[2]) then count = count + 1 end
  end
  -- A useful item, and one that takes long to merge
  for i = 1, #chains do
    if count < 3 and sell(chains[i], math.random(4, 5)) then count = count + 1 end
  end
  for i = #chains, 1, -1 do
    if count < 4 and sell(chains[i], last[chains[i]] - 2) then count = count + 1 end
  end

  wares:Add(MergeGameContent(table.unpack(parcel)))
  wares:Add(MergeGameContent(table.unpack(tools[math.random(#tools)])))
end
