-- The shop, under its awning: a shelf for each group of products. What can't be bought doesn't stand there.
local function shelf(type, class, pictures, diamonds, sample)
  return shelves{ "contentGroupPrefabs", BaseContentGroup{ productGroupType = type },
    each(3, function(i)
      return ware{ "items", component(class){}, item = pictures[i], diamonds = diamonds }
    end) }
end

local diamonds = { "treasure:diamonds_pack_1", "treasure:diamonds_pack_3", "treasure:diamonds_pack_5" }
local gold = { "treasure:gold_pack_1", "treasure:gold_pack_3", "treasure:gold_pack_5" }

return box{ "WinShop", WinShop{ contentCanvasGroup = "scrollRect" }, Group{}, WindowFadeAnimation{}, OffTheEdge{}, fill = 0,
  picture{ sprite = "window", left = 8, right = 8, top = 150, bottom = 12, clicks = true },
  scroll{ "scrollRect", Group{}, w = 716, top = 216, bottom = 48, gap = 30, pad = { 8, 34, 8, 20 } },
  picture{ sprite = "awning", tile = true, left = 0, right = 0, top = 108, h = 112 },
  ribbon{ text = "@TITLE", w = 390, top = 96 },
  press{ "btnClose", sprite = "close", right = 12, top = 106 },
  picture{ "spinner", ImageSpinner{}, sprite = "loading:turning" },
  column{ "shelves", hidden = true, w = 700, gap = 30,  -- copied by the window
    shelf("Diamonds", "StoreContentPack", diamonds), shelf("BestDeals", "RewardContentPack", gold, true),
    shelf("MergeGameItemsShop", "MergeGameContentPack", { "items:flowers_1", "items:birds_1", "items:fruit_1" }, true) },
}
