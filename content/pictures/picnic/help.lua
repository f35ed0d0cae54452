-- The rules of the picnic game in three pictures, 300 x 200 each.
local blanket = require "pictures/picnic/blanket"
local die = require "pictures/picnic/die"
local fields = require "pictures/picnic/fields"
local figure = require "pictures/picnic/figure"
local ticket = require "pictures/picnic/ticket"

local help = {}

local frame = "M22 0H278A22 22 0 0 1 300 22V178A22 22 0 0 1 278 200H22A22 22 0 0 1 0 178V22A22 22 0 0 1 22 0Z"

local function page(inside)
  return cut(frame, area(0, 0, 300, 200, 0, "#FFF9EE #FFF1DC") .. blanket.checks(-12, -12, 330, 230, 30) ..
    spot(230, 10, 220, 150, "#FFFBE0", 0.6) .. inside) .. edge(0, 0, 300, 200, 22, "#FFFFFF", 3, { opacity = 0.7 })
end

-- Tapping a plant brings tickets
function help.tickets()
  local plant = area(-1, 8, 112, 112, 24, "#3B2412", { blur = 4, opacity = 0.35 }) ..
    area(0, 0, 110, 110, 22, "#FFF6C2 #FFE27A") .. edge(0, 0, 110, 110, 22, "#F0B93A", 3) .. emoji("1fab4", 55, 52, 92)
  return page(at(34, 44, plant) ..
    emoji("1f446", 132, 158, 72, { turn = -18 }) .. at(226, 70, ticket.draw(), 0.5, 12) ..
    at(214, 140, ticket.draw(), 0.5, -10) .. emoji("2728", 164, 44, 32))
end

-- A thrown die, and the figure on its way
function help.roll()
  local function field(x, kind) return at(x, 118, fields.draw(kind), 0.7) end
  local way = "M104 46Q156 22 178 66M160 54L180 68L190 46"
  return page(field(-34, "points") .. field(48, "prize") .. field(130, "points") .. field(212, "boost") ..
    emoji("1f381", 85, 152, 50) .. at(249, 166, letters("×2", 0, 0, 38, "#53309A")) ..
    at(62, 58, die.shadow(68, 4) .. die.draw(68, die.turned(0, 90, 14))) ..
    line(way, "#FFFFFF", 13) .. line(way, "#FF9A2E", 7) .. at(169, 156, figure.side(), 0.62))
end

-- The more carrots, the better the rank
function help.prizes()
  local function place(x, y, h, medal, prize, size)
    return area(x - 38, y + 4, 76, h, 10, "#3B2412", { blur = 4, opacity = 0.3 }) ..
      area(x - 38, y, 76, h, 10, "#FFD9A0 #E3A05E #B9703A") ..
      area(x - 34, y + 3, 68, 6, 3, "#FFFFFF", { opacity = 0.45 }) ..
      emoji(medal, x, y + 34, 46) .. emoji(prize, x, y - size * 0.42, size)
  end
  return page(spot(150, 60, 120, 90, "#FFF6C8", 1, 0.1) .. place(68, 128, 90, "1f948", "1f4e6", 62) ..
    place(232, 140, 80, "1f949", "1f490", 58) .. place(150, 104, 110, "1f947", "1f381", 82) ..
    emoji("1f955", 262, 46, 46) .. emoji("1f955", 226, 30, 34, { turn = -20 }) .. emoji("2728", 92, 40, 34))
end

return help
