local sample, chain_level = include "parts/board_sample", include "parts/chain_level"
local chain_window = include "parts/chain_window"

-- `step` is a sample: { picture or false, arrow, isNow, price }.
local function level(name, number, step)
  step = step or {}
  return chain_level{ name = name, class = ChainItemInfo{}, number = number, picture = step[1], arrow = step.arrow,
    under = picture{ "now", sprite = "cell_now", w = 119, h = 116, hidden = true, sample = step.isNow },
    over = { tag{ "saleLabel", color = "coral", text = "@SHOP", top = -14, right = -6, hidden = true,
        sample = step.price and true },
      button{ "btnPurchase", small = true, icon = "icons:diamonds_icon", w = 96, bottom = -16, hidden = true,
        sample = step.price } } }
end

local function emitter(name, sprite) return slot{ name, size = 84, sample = sprite } end

-- What produces the emitter itself: two pictures with an arrow between them.
local function source()
  return picture{ sprite = "slot", size = 84, picture{ "emittersChain", fill = 7 } }
end

local function chain()
  return each(10, function(i)
    return level("level", i, { i <= 8 and sample.sprite("aa" .. i), arrow = i % 4 ~= 0 and i < 10 or nil,
      isNow = i == 6, price = i == 7 and "12" or nil })
  end)
end

return chain_window{ "WinItemInformation", title = "Flowers", color = "blue", ground = "inset", levels = chain(),
  line = "You smell it before you see it.",
  emitters = { emitter("emitter", sample.sprite "ea1"), emitter("emitter", sample.sprite "bA1") },
  more = {
    row{ "emittersChainPanel", gap = 14, hidden = true, source(), picture{ sprite = "arrow" }, source() },
    box{ "boosterPanelRt", w = 580, h = 64, hidden = true,
      text{ "boosterDesc", fill = 0, wrap = true, size = 23,
        sample = "Drag them onto an item, and it becomes three of the level below." } } },
  level "itemInfoPrefab", emitter "emitterItemPrefab" }
