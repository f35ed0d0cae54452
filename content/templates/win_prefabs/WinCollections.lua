-- What the player has found: a tab for each group, in it one chain below the other. Each find brings a little energy,
-- a whole chain a gift.
local sample = include "parts/board_sample"

local function group(icon, isOn, count)
  return press{ sprite = isOn and "tab_on" or "tab", w = 112, h = 84,
    picture{ "collectionIcon", sprite = icon, size = isOn and 66 or 56 },
    badge{ "counter", top = -10, right = -8, hidden = true, sample = count } }
end

-- `state` is "done", "gift" as long as its energy waits, or "none".
local function find(number, sprite, state, hasNext)
  return picture{ "item", sprite = state == "gift" and "cell_gold" or "cell_plain", w = 119, h = 116,
    picture{ "iconImage", size = 84, hidden = true, sample = state == "done" and sprite or nil },
    picture{ "rewardIcon", sprite = "icons:energy_icon", size = 78, turn = -4, hidden = true,
      sample = state == "gift" or nil },
    picture{ "undefined", sprite = "unknown", hidden = true, sample = state == "none" or nil },
    text{ "order", size = 21, on = "soft", left = 11, top = 6, sample = number },
    picture{ "arrow", sprite = "arrow", right = -33, hidden = true, sample = hasNext or nil } }
end

-- A chain of `count` finds; `taken` of them brought their energy, `found` were found.
local function collection(name, title, key, count, taken, found)
  return column{ name, gap = 16,
    row{ gap = 18, w = 612, h = 44, text{ "title", size = 34, sample = title },
      slider{ "progress", w = 290, knob = false, sample = taken / count },
      text{ "progressValue", size = 26, sample = taken .. "/" .. count } },
    grid{ "itemsContainer", cell = { 119, 116 }, gap = { 40, 18 }, columns = 4, sample = each(count, function(i)
      return find(i, sample.sprite(key .. i), i <= taken and "done" or i <= found and "gift" or "none",
        i % 4 ~= 0 and i < count)
    end) },
    row{ "rewardPanel", sprite = "row_best", w = 612, h = 104, gap = 16, pad = { 18, 0, 16, 0 },
      picture{ sprite = "items:gift_1", size = 84 }, text{ size = 27, wide = true, align = "left", text = "@ALL" },
      row{ "btnGetReward", sprite = "btn_off", on = "off", w = 150, h = 72, pad = { 0, 0, 0, 4 },
        text{ size = 32, text = "@TAKE" } } } }
end

return window{ "WinCollections", w = 690, title = "@TITLE", pad = { 34, 74, 34, 34 }, gap = 18,
  row{ "tabsPanel", gap = 10, group("items:flowers_6", true, "2"), group("items:birds_3"),
    group("items:fruit_3", false, "1"), group("items:sea_5"), group("items:sweets_4") },
  scroll{ "scrollRect", w = 618, h = 760, gap = 26, soft = true, pad = { 0, 8, 0, 0 },
    sample = { collection("a", "Flowers", "aa", 10, 6, 8), collection("b", "Homes", "ag", 8, 3, 3) } },
}
