local sample = include "parts/board_sample"

-- One level of a chain. `step` is what a player would see there: { picture or false, arrow, isNow, price }.
local function level(name, number, step)
  step = step or {}
  return box{ name, w = 119, h = 118,
    picture{ "back", sprite = step.isNow and "cell_now" or "cell_plain", w = 119, h = 116 },
    picture{ "iconImage", size = 84, hidden = not step[1], sample = step[1] },
    picture{ "undefined", sprite = "unknown", hidden = true, sample = step[1] == false or nil },
    text{ "order", size = 21, on = "soft", left = 11, top = 6, sample = number },
    picture{ "arrow", sprite = "arrow", right = -33, hidden = true, sample = step.arrow },
    tag{ "saleLabel", color = "coral", text = "@SALE", top = -14, right = -6, hidden = true,
      sample = step.price and true },
    button{ "btnPurchase", small = true, icon = "icons:diamonds_icon", w = 96, bottom = -16, hidden = true,
      sample = step.price },
  }
end

local function maker(name, sprite) return slot{ name, size = 84, sample = sprite } end

-- Who makes the maker: two pictures with an arrow between them.
local function source()
  return picture{ sprite = "slot", size = 84, picture{ "emittersChain", fill = 7 } }
end

local function chain()
  return each(10, function(i)
    return level("level", i, { i <= 8 and sample.sprite("aa" .. i), arrow = i % 4 ~= 0 and i < 10 or nil,
      isNow = i == 6, price = i == 7 and "12" or nil })
  end)
end

return window{ "WinItemInformation", w = 680, title = "", sample = "Flowers", pad = { 34, 74, 34, 38 },
  grid{ "itemsContainer", cell = { 119, 118 }, gap = { 40, 31 }, columns = 4, sample = chain() },
  card{ "footerRt", sprite = "inset", wide = true, gap = 10, pad = { 16, 14, 16, 18 },
    text{ "footerCaption", on = "soft", size = 25, text = "@CREATION_CAPTION" },
    grid{ "emittersContainer", cell = { 84, 84 }, gap = { 10, 10 }, columns = 6, align = "top",
      sample = { maker("emitter", sample.sprite "ea1"), maker("emitter", sample.sprite "bA1") } },
    row{ "emittersChainPanel", gap = 14, hidden = true, source(), picture{ sprite = "arrow" }, source() },
    box{ "boosterPanelRt", w = 580, h = 64, hidden = true,
      text{ "boosterDesc", fill = 0, wrap = true, size = 23,
        sample = "Drag them onto an item, and it becomes three of the level below." } } },
  space{ "extraSpaceRt", h = 20, hidden = true }, space{ "extraSpaceExRt", h = 60, hidden = true },
  template(level "itemInfoPrefab"), template(maker "emitterItemPrefab"),
}
