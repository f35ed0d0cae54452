-- The shop, under its awning: one section for each group of products. What can't be bought is hidden.
local starter, wares, diamonds = include "parts/shop/starter", include "parts/shop/wares", include "parts/shop/diamonds"

-- Products of live events, which appear after the event's own window has shown their content
local function deals()
  return shelves{ "contentGroupPrefabs", BaseContentGroup{ productGroupType = "BestDeals" },
    each(3, function(i)
      return box{ "items", BestDealContentPack{}, w = 222, h = 344,
        picture{ sprite = "treasure:gold_pack_" .. 2 * i - 1, top = 76 },
        column{ top = 14, text{ "diamondsCount", size = 30 }, text{ "energyCount", size = 30 } },
        button{ "button", label = "textPrice", w = 184, bottom = 0, size = 30 } }
    end) }
end

local offered = { { "flowers_5", 2, "5" }, { "birds_4", 3, "2" }, { "fruit_6", 0, "10" }, { "parcel_1", 2, "5" },
  { "scissors_1", 1, "12" }, { "sea_7", 1, "20" } }

return box{ "WinShop", WinShop{ contentCanvasGroup = "scrollRect" }, Group{}, WindowFadeAnimation{},
  OffTheEdge{}, fill = 0,
  -- Keeps the width of a stall on wide screens.
  box{ "stall", w = 768, top = 0, bottom = 0,
    picture{ sprite = "window", left = 8, right = 8, top = 150, bottom = 12, clicks = true },
    scroll{ "scrollRect", Group{}, w = 716, top = 216, bottom = 48, gap = 34, pad = { 8, 34, 8, 20 },
      sample = { starter "a", wares("b", offered), diamonds "c" } },
    picture{ sprite = "awning", tile = true, left = 0, right = 0, top = 108, h = 112 },
    ribbon{ text = "@TITLE", w = 390, top = 96 },
    press{ "btnClose", sprite = "close", right = 12, top = 106 },
    picture{ "spinner", ImageSpinner{}, sprite = "loading:turning", hidden = true },
    column{ "closed", gap = 30, hidden = true, picture{ sprite = "shop_win:stall_closed" },
      text{ w = 560, wrap = true, size = 32, text = "@CLOSED" } } },
  column{ "shelves", hidden = true, w = 700, gap = 30,  -- copied by the window
    starter "contentGroupPrefabs", wares "contentGroupPrefabs", diamonds "contentGroupPrefabs", deals() },
}
