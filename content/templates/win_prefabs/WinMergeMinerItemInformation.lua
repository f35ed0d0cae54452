-- An item of the mine: its chain with the levels that the player has had, and its emitters. Emitters have no chain.
local chain_level, chain_window = include "parts/chain_level", include "parts/chain_window"

local function level(name, number, step)
  step = step or {}
  return chain_level{ name = name, class = UiChainItemInfo{}, number = number, picture = step[1], arrow = step.arrow,
    under = picture{ "now", sprite = "cell_now", w = 119, h = 116, hidden = true, sample = step.isNow } }
end

local function emitter(name, sprite)
  return picture{ name, UiChainItem{}, sprite = "slot", size = 84, picture{ "icon", fill = 6, sample = sprite } }
end

local function jewels()
  return each(6, function(i)
    return level("level", i, { i <= 5 and "mine_finds:jewels_" .. i, arrow = i % 4 ~= 0 and i < 6 or nil,
      isNow = i == 3 })
  end)
end

return chain_window{ "WinMergeMinerItemInformation", title = "Jewels", color = "violet", ground = "band_violet",
  levels = jewels(),
  emitters = { emitter("emitter", "mine_things:cart_1"), emitter("emitter", "mine_things:geode_1"),
    emitter("emitter", "mine_finds:prize_box_1") },
  level "itemInfoPrefab", emitter "chainItemPrefab" }
