-- The card on the fog: the items that open it, and the button that appears when all are there. `items` are samples:
-- { picture, how many are missing, or false if complete }.
local function missing_item(name, sprite, count)
  return press{ name, UiUnlockItem{ btnShowInfo = "." }, size = 72,
    sprite = sprite and not count and "slot_have" or "slot",
    picture{ "icon", fill = 5, sample = sprite },
    text{ "countText", on = "lawn", size = 25, right = 5, bottom = -1, sample = count or nil },
    picture{ "completeIcon", sprite = "tick", size = 30, right = -7, bottom = -7, hidden = true,
      sample = sprite and not count or nil } }
end

return function(name, items, isReady)
  return box{ name, component "Game.MergeGames.MergeMiner.UiRectBlocker"{}, w = 300, h = 200,
    column{ "unlockItemsBack", sprite = isReady and "card_ready" or "card_small", clicks = true, gap = 10,
      pad = { 15, 14, 15, 15 },
      row{ "unlockItemsRoot", gap = 12,
        sample = items and each(items, function(one) return missing_item("item", one[1], one[2]) end) },
      button{ "btnComplete", small = true, text = "@merge_miner:OPEN", w = 152, hidden = true,
        sample = isReady or nil } },
    template(missing_item "unlockItemPrefab") }
end
