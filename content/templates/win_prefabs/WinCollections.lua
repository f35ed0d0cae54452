-- All items that the player has discovered: a tab for each group, with its chains one below the other. Each item gives
-- a little energy, a complete chain gives a reward.
local sample, chain_level, gift = include "parts/board_sample", include "parts/chain_level", include "parts/gift"

local function tab(name, icon, isOn, count)
  return press{ name, CollectionTab{}, sprite = "tab", w = 112, h = 84,
    picture{ "on", sprite = "tab_on", fill = 0, hidden = true, sample = isOn or nil },
    picture{ "collectionIcon", size = 60, sample = icon },
    badge{ "counter", top = -10, right = -8, hidden = true, sample = count } }
end

-- `state` is "done", "gift" while its energy can be collected, or "none".
local function find(name, number, sprite, state, hasNext)
  return chain_level{ name = name, class = CollectionItem{}, number = number, arrow = hasNext,
    picture = state == "done" and sprite or state ~= "none" and nil,
    under = press{ "btnReward", sprite = "cell_gold", w = 119, h = 116, hidden = true, sample = state == "gift" or nil,
      picture{ "rewardIcon", sprite = "icons:energy_icon", size = 78 } } }
end

-- A chain of `count` items, for samples: `found` were discovered, the energy of `taken` was collected.
local function collection(name, title, key, count, taken, found)
  return column{ name, CollectionView{}, gap = 16,
    row{ gap = 18, w = 612, h = 44, text{ "title", size = 34, sample = title },
      slider{ "progress", w = 290, knob = false, sample = count and taken / count },
      text{ "progressValue", size = 26, sample = count and taken .. "/" .. count } },
    grid{ "itemsContainer", cell = { 119, 116 }, gap = { 40, 18 }, columns = 4, sample = count and each(count, function(i)
      return find("item", i, sample.sprite(key .. i), i <= taken and "done" or i <= found and "gift" or "none",
        i % 4 ~= 0 and i < count)
    end) },
    row{ "rewardPanel", sprite = "row_best", w = 612, h = 104, gap = 14, pad = { 18, 0, 16, 0 },
      gift("gift", 80, "icons:diamonds_icon", "5"),
      text{ size = 25, wide = true, align = "left", fit = true, text = "@ALL" },
      button{ "btnGetReward", text = "@events:TAKE", w = 150 } },
    row{ "completedPanel", sprite = "row", w = 612, h = 76, gap = 14, hidden = true,
      picture{ sprite = "tick" }, text{ size = 27, text = "@DONE" } },
    template(find "itemInfoPrefab") }
end

return window{ "WinCollections", WinCollections{ rectLayout = "scrollRect" }, w = 690, title = "@TITLE",
  pad = { 34, 74, 34, 34 }, gap = 18, outside = true,
  row{ "tabsPanel", gap = 10, sample = { tab("a", "items:flowers_1", true, "2"), tab("b", "items:birds_1"),
    tab("c", "items:fruit_1", false, "1"), tab("d", "items:sea_1"), tab("e", "items:sweets_1") } },
  scroll{ "scrollRect", ResourceTaskRectLayout{ container = "content", visibleRect = "." },
    w = 618, h = 760, gap = 26, soft = true, pad = { 0, 8, 0, 14 },
    sample = { collection("a", "Flowers", "aa", 10, 6, 8), collection("b", "Homes", "ag", 8, 3, 3) } },
  template(tab "collectionTabPrefab"), template(collection "viewPrefab"),
}
