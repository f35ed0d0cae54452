-- Today's offers for the merge board on two shelves, with the remaining time and a button that replaces them for
-- diamonds. Sold-out items stay behind a sign.

-- Drops onto the shelf when it appears, each item slightly later than the one before.
local function arrival(place)
  local begin = 0.08 * (place + 1)
  return clip{ "arrive", seconds = begin + 0.5,
    icon = { y = { { 0, 120 }, { begin, 120 }, { begin + 0.22, 0, "inQuad" }, { begin + 0.32, 14, "outQuad" },
        { begin + 0.42, 0, "inQuad" } },
      scaleY = { { 0, 1 }, { begin + 0.2, 1 }, { begin + 0.24, 0.86, "outQuad" }, { begin + 0.34, 1.05, "outQuad" },
        { begin + 0.5, 1, "inOutSine" } }, alpha = { { 0, 0 }, { begin, 0 }, { begin + 0.12, 1 } } },
    ground = { scale = { { 0, 0 }, { begin, 0.3 }, { begin + 0.22, 1, "inQuad" } } } }
end

-- The "sold" sign swings in.
local function sold(isSold)
  return skeleton{ "soldSign", w = 150, h = 108, top = 66, hidden = true, sample = isSold or nil,
    picture{ "sign", sprite = "shop_win:sold_sign", pivot = { 0.5, 0.95 } },
    clip{ "hang", seconds = 1.6, sign = { turn = { { 0, 16 }, { 0.3, -11, "inOutSine" }, { 0.65, 7, "inOutSine" },
      { 1, -4, "inOutSine" }, { 1.3, 2, "inOutSine" }, { 1.6, 0, "inOutSine" } } } } }
end

-- `ware` is a sample: { picture, count, price }
local function pack(place, ware)
  local isSold = ware and ware[2] == 0
  return box{ "items", MergeGameContentPack{},
    w = 222, h = 298,
    skeleton{ "canvasGroup", Group{ alpha = isSold and 0.5 or 1 }, fill = 0,
      picture{ "ground", sprite = "ground", w = 120, h = 30, top = 192 },
      picture{ "icon", size = 140, top = 68, pivot = { 0.5, 0.05 }, sample = ware and "items:" .. ware[1] },
      arrival(place) },
    tag{ "stock", color = "blue", label = "textAmount", size = 24, left = 16, top = 14, hidden = true,
      sample = ware and not isSold and "×" .. ware[2] or nil },
    press{ "infoButton", sprite = "info", right = 16, top = 12 },
    sold(isSold),
    button{ "button", label = "btnCaption", iconName = "btnIcon", icon = not isSold and "icons:diamonds_icon" or nil,
      w = 176, bottom = 0, size = 30, color = isSold and "off" or "green",
      sample = ware and (isSold and "Sold out" or ware[3]) } }
end

local function shelf(first, wares)
  return box{ "shelf", wide = true, h = 298, picture{ sprite = "niche", left = 0, right = 0, top = 0, h = 218 },
    picture{ sprite = "shelf", left = -8, right = -8, top = 204 },
    row{ fill = 0, gap = 16, each(3, function(i) return pack(first + i - 1, wares and wares[first + i]) end) } }
end

-- Hanna looks over the shelf now and then.
local function hanna()
  return skeleton{ "hanna", size = 102, free = true, left = 4, bottom = -46,
    picture{ "head", sprite = "guests:hamster", size = 102, pivot = { 0.5, 0 } },
    clip{ "idle", seconds = 9, loop = true, head = {
      y = { { 0, -80 }, { 0.5, -80 }, { 0.9, 0, "outBack" }, { 7.6, 0 }, { 8, -80, "inQuad" }, { 9, -80 } },
      turn = { { 1.4, 0 }, { 2.4, 5, "inOutSine" }, { 4.4, -5, "inOutSine" }, { 6, 0, "inOutSine" } } } } }
end

return function(name, wares)
  return column{ name, MergeGameShopGroup{ productGroupType = "MergeGameItemsShop" }, wide = true, gap = 26,
    row{ wide = true, h = 76, gap = 18, hanna(), space{ w = 92 },
      text{ wide = true, align = "left", size = 34, fit = true, text = "@WinShop:WARES" },
      time{ "clock", label = "timerText", sample = "New in 14h" },
      button{ "btnReset", icon = "icons:diamonds_icon", w = 158, size = 28, sample = "10",
        picture{ sprite = "icons:refresh", size = 36 } } },
    shelf(0, wares), shelf(3, wares) }
end
