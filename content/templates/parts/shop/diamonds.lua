-- Six packs of diamonds on two shelves, each with its own picture.

-- The position of the gleam on each heap: x, and y from the top
local stones = { { 14, 168 }, { 32, 138 }, { -22, 96 }, { 26, 116 }, { -18, 122 }, { -6, 104 } }

-- Flashes now and then, each heap at its own time
local function gleam(i)
  local at = 0.7 * i
  return skeleton{ "gleam", size = 60, x = stones[i][1], top = stones[i][2],
    picture{ "spark", sprite = "spark", size = 54 },
    clip{ "idle", seconds = 5, loop = true, spark = { turn = { { at, 0 }, { at + 0.6, 60 } },
      scale = { { 0, 0 }, { at, 0 }, { at + 0.25, 1, "outQuad" }, { at + 0.6, 0, "inQuad" } } } } }
end

local function pack(i, amount, price)
  return box{ "items", StoreContentPack{}, w = 222, h = 344,
    picture{ sprite = "treasure:diamonds_pack_" .. i, top = 76 },
    gleam(i), text{ "textAmount", size = 36, top = 36, sample = amount },
    button{ "button", label = "textPrice", w = 184, bottom = 0, size = 30, sample = price },
    i == 6 and flag{ text = "@WinShop:BIGGEST", color = "violet", left = -9, top = -8, size = 23 } }
end

return function(name)
  local amounts, prices = { "90", "240", "520", "1,150", "3,100", "6,800" }, { "1.99", "4.99", "9.99", "19.99", "49.99",
    "99.99" }
  return column{ name, BaseContentGroup{ productGroupType = "Diamonds" }, wide = true, gap = 30,
    row{ wide = true, h = 52, gap = 10, align = "left", picture{ sprite = "icons:diamonds_icon", size = 52 },
      text{ size = 34, text = "@WinShop:DIAMONDS" } },
    each(2, function(line)
      return shelves{ "shelves", each(3, function(i)
        local place = 3 * line - 3 + i
        return pack(place, amounts[place], prices[place])
      end) }
    end) }
end
