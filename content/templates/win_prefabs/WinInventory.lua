local item = include "parts/item"
local sample = include "parts/board_sample"

-- One row of the bag. The last one offers a further place.
local function shelf(name, items, isLast)
  return row{ name, gap = 14, h = 128,
    each(isLast and 2 or 4, function(i)
      return picture{ "items", sprite = "cell_plain", w = 128, h = 126,
        items and items[i] and item{ "item", sprite = sample.sprite(items[i]), size = 96, scale = 1.25 } }
    end),
    card{ "buyPanel", sprite = "row", w = 270, h = 126, gap = 6, pad = { 12, 8, 12, 12 }, hidden = true,
      sample = isLast,
      text{ size = 22, text = "@ONE_MORE" },
      button{ "btnBuySlot", label = "slotPriceText", icon = "icons:diamonds_icon", w = 170, h = 72, sample = "20" } },
  }
end

return window{ "WinInventory", w = 680, title = "@TITLE",
  text{ on = "soft", size = 24, text = "@HINT" },
  scroll{ "scrollView", w = 560, h = 576, gap = 20,
    sample = { shelf("row", { "aa4", "ab3", "cG1", "ac5" }), shelf("row", { "ea1", "ad5", "bB1", "ag3" }),
      shelf("row", { "af6", "ae2" }),
      shelf("row", nil, true) } },
  template(shelf "rowPrefab"),
}
