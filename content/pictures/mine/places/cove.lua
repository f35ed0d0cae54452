-- Sailors' Cave: the tide has left a ship on the sand.
local cavern, sky = require "pictures/mine/cavern", require "pictures/garden/sky"
local colors, nature = require("pictures/mine/skins")[5], require "pictures/garden/nature"
local things, tools = require "pictures/mine/things/cove", require "pictures/mine/tools"
local canvas = require "pictures/garden/canvas"

local function sea()
  local chance = dice(4)
  return area(canvas.left, 400, canvas.w, 200, 0, "#2FA9D4 #5ED0DE #A6EDE2") .. each(30, function(i)
    return area(chance(60, 700), 406 + i * 4.4, chance(20, 46), 3, 1.5, "#FFFFFF", { opacity = 0.55 })
  end)
end

local function view()
  return spot(560, 190, 230, 190, "#FFFFFF", 0.95) .. sky.clouds{ { 200, 270, 1.1, 0.95 }, { 420, 220, 0.7, 0.85 },
      { 600, 320, 0.9, 0.85 } } .. flat("M60 404Q140 352 214 380Q262 366 300 404Z", "#9AD8C4 #6FBFA8", "", fromAbove) ..
    sea() .. nature.afloat("26f5", 560, 388, 64)
end

-- Foam along the beach
local function foam()
  local edge = smooth{ { -200, 566 }, { 40, 548 }, { 200, 562 }, { 384, 546 }, { 560, 560 }, { 720, 544 },
    { 970, 566 } }
  return line(edge, "#D9B98C", 20, { opacity = 0.5 }) .. line(edge, "#FFFFFF", 12) ..
    at(0, 26, line(edge, "#FFFFFF", 5, { opacity = 0.45 }))
end

-- Footprints that lead to the ship
local function trail()
  return steps(15, function(i)
    local t = i / 14
    local x, y, size = 470 - 150 * t + 70 * math.sin(t * 7), 640 + 960 * t ^ 1.1, 0.6 + 1.3 * t
    return at(x + (i % 2 == 0 and -22 or 22) * size, y, oval(0, 0, 20, 34, "#A9763C", { opacity = 0.4 }) ..
      oval(1, 26, 15, 15, "#A9763C", { opacity = 0.4 }), size, i % 2 == 0 and -8 or 8)
  end)
end

local function shells()
  return each({ { "1f41a", 180, 720, 76 }, { "2b50", 610, 716, 60, 20 }, { "1f980", 590, 900, 100 },
    { "1f41a", 170, 980, 84, 30 },
    { "1f9aa", 628, 1120, 92 }, { "1f422", 200, 1210, 130 }, { "1fad9", 0, 0, 0 }, { "1f41a", 560, 1420, 110, -20 } },
    function(one) return one[4] > 0 and cavern.set(colors, table.unpack(one)) or "" end)
end

local function inside()
  return foam() .. cavern.standing(colors, 400, 540, 430, 0.5) .. at(404, 430, things.wreck(), 1.36, -3) ..
    cavern.standing(colors, 132, 560, 100) .. emoji("1f334", 140, 440, 250) .. emoji("1f334", 690, 470, 190) ..
    trail() .. at(620, 640, things.sea_chest(), 0.84) .. shells() .. at(180, 1430, things.barrel(), 1.1) ..
    emoji("2693", 640, 1290, 120, { turn = 24 }) .. tools.lamp(232, 640, 0.9)
end

-- Seaweed left by the tide, and small animals
local function dress(x, y, w, i)
  local guest = ({ [0] = "1fab8", [3] = "1f980", [6] = "1f41a", [8] = "1f9aa" })[i % 10]
  return leaves({ { x - w * 0.16, y + w * 0.12, w * 0.5, w * 0.13 }, { x - w * 0.4, y + w * 0.3, w * 0.16, w * 0.22 } },
    "deep", i, w * 0.1) .. (guest and emoji(guest, x + w * 0.12, y - w * 0.1, w * 0.72,
      { turn = i * 7 % 30 - 15 }) or "")
end

return function()
  return cavern.draw(colors, { seed = 12, dress = dress, sky = "#4FB8EE #9ADBF4 #E6F8F4", glow = "#FFF6D0",
    view = view(), inside = inside(), rays = 0.34 })
end
