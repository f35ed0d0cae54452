local item, board_item = include "parts/item", include "parts/board_item"
local sample = include "parts/board_sample"

local function place(key)
  return picture{ "items", sprite = "cell_plain", w = 128, h = 126,
    key and item{ "item", sprite = sample.sprite(key), size = 96, scale = 1.25 } }
end

-- A row of three slots: with `items` a sample, otherwise the template. The last row offers another slot.
local function shelf(name, items, isLast)
  return row{ name, not items and InventoryRow{}, gap = 14, h = 128,
    items and each(isLast and 1 or 3, function(i) return place(items[i]) end)
      or each(3, function() return picture{ "items", InventoryCell{}, sprite = "cell_plain", w = 128, h = 126,
        clicks = true, box{ size = 96, scale = 1.25, board_item "item" } } end),
    card{ "buyPanel", sprite = "row", w = 270, h = 126, gap = 6, pad = { 12, 8, 12, 12 }, hidden = true,
      sample = isLast,
      text{ "offerText", size = 22, text = "@ONE_MORE" },
      button{ "btnBuySlot", label = "slotPriceText", icon = "icons:diamonds_icon", wide = true, h = 72, sample = "20" } },
  }
end

return window{ "WinInventory", w = 580, title = "@TITLE", outside = true,
  text{ "hintText", on = "soft", size = 24, text = "@HINT" },
  scroll{ "scrollView", w = 440, h = 424, gap = 20,
    sample = { shelf("row", { "aa4", "ab3", "cG1" }), shelf("row", { "ea1", "ad5", "bB1" }), shelf("row", {}, true) } },
  template(shelf "rowPrefab"),
}
