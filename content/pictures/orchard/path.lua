-- The path: slices of tree trunks in pale gravel.
local way = require "pictures/garden/way"

local middle = way.through{ { 424, 724, 34 }, { 438, 768, 35 }, { 474, 840, 38 }, { 484, 920, 42 }, { 450, 1010, 46 },
  { 394, 1100, 51 }, { 352, 1200, 56 }, { 346, 1300, 62 }, { 364, 1400, 68 }, { 382, 1510, 76 }, { 386, 1640, 86 } }

local function slice(x, y, r, seed)
  local form = pebble(x, y, r, r * 0.56, 0.05, seed, 9)
  return behind(form, "#9A6A3C", -1.5, r * 0.16) .. flat(form, "#D9A26A #B07A48", "", { 0.8, 0, 0.2, 1 }) ..
    oval(x, y, r * 1.76, r * 0.97, "#FFF0D2 #F3D09C") .. each(3, function(i)
      return at(x + i, y, line(circle(0, 0, r * 0.2 * i), "#D9A56C", 2, { opacity = 0.7 }), { 1, 0.55 })
    end)
end

-- Rows of two large and three small slices, alternating
local function slices()
  local chance, rows, y = dice(5), {}, 738
  while y < 1640 do
    local x, half = middle:at(y)
    local row, isLarge = #rows, #rows % 2 == 0
    local r = half * (isLarge and 0.46 or 0.38)
    rows[row + 1] = each(isLarge and { -0.5, 0.52 } or { -0.88, 0.02, 0.9 }, function(side, i)
      return slice(x + side * half, y + chance(-2, 2), r * chance(0.9, 1.06), row * 3 + i)
    end)
    y = y + r * 1.16
  end
  return table.concat(rows)
end

local path = {}

function path.old() return middle:worn("#C9B36A #B0955A #98824A", "#B3945C #9C7C4A") .. middle:weeds() end

function path.new()
  return middle:bed("#D9B577 #C29A5E", "#FFF3D2 #F6DDA6", "#3F7A2C") .. cut(middle:track(4), slices()) ..
    middle:border(dice(6), "#5AA845", { "#FFFFFF", "#FFE07A", "#FFC2A8" })
end

return path
