-- Parts of a fair: tents, a podium, flowers in pots, pumpkins.
local colors = require "pictures/garden/colors"
local market = require "pictures/garden/market"
local tools = require "pictures/mine/tools"
local awards = require "pictures/contests/awards"
local cos, sin, pi = math.cos, math.sin, math.pi

local fair = {}

-- Alternating colours of the cloth
local stripes = { "#FFFFFF #F6FBF6 #CFE3DC", "#7FE6D3 #3FC4B0 #1B968A" }

-- --- Tents

local function wall(count, rx, ry, top)
  return each(count, function(i)
    local a, b = pi * (i - 1) / count, pi * i / count
    local x1, x2 = -rx * cos(a), -rx * cos(b)
    return flat(trace("M# #V#L# #V#Z", x1, top, ry * sin(a), x2, ry * sin(b), top), stripes[i % 2 + 1], "", fromAbove)
  end)
end

-- A round tent with open curtains, 300 wide and 350 high at size 1, with its foot at (x, y)
function fair.tent(x, y, size)
  local whole = "M-126 -190H126V0Q70 26 0 26T-126 0Z"
  return at(x, y, spot(-16, 14, 190, 40, "#1F5A35", 0.5, 0.4) .. wall(11, 126, 26, -190) ..
    cut(whole, blur(14, flat("M-140 -200H-60V40H-140Z", "#0B4A46"), 0.3) ..
      blur(8, area(-130, -192, 260, 34, 0, "#0B4A46"), 0.4)) ..
    flat("M-44 25V-70Q-40 -128 0 -132Q40 -128 44 -70V25Q0 28 -44 25Z", "#FFE9A8 #C88A4A #7A4A34", "", fromAbove) ..
    each({ -1, 1 }, function(side)
      return solid(trace("M# 25V-80Q# -134 0 -136Q# -60 # 25Z", side * 46, side * 42, side * 10, side * 46), stripes[1],
        { depth = 5, shade = "#0B4A46" })
    end) .. market.tent(150, 26, -176, -322, 9, stripes[1], stripes[2], 0.42) ..
    cut("M0 -326Q-80 -240 -156 -180Q0 -120 156 -180Q80 -240 0 -326Z",
      blur(12, line("M-160 -176Q-70 -240 -10 -330", "#0B4A46", 34), 0.35) ..
      blur(9, line("M24 -316Q70 -250 130 -196", "#FFFFFF", 18), 0.6)) ..
    line("M0 -318V-366", "#B5834C", 6) .. flat("M2 -366L46 -352L2 -338Z", "#FF9A76 #F2653F") ..
      ball(0, -368, 7, 7, colors.brass), size)
end

-- --- Podium for the first three

-- Materials of the podium: a block `w` wide and `h` high, with its foot at (0, 0)
fair.blocks = {}

function fair.blocks.painted(w, h)
  local side = w / 2
  local front, edge = trace("M# #H#V0H#Z", -side, -h, side, -side), side + 4
  return solid(front, "#FFFFFF #F1F7F2 #BFD8CE", { depth = 7, shade = "#0B554E", dark = 0.3 }) ..
    solid(trace("M# #H#V#H#Z", -edge, -h - 8, edge, -h + 6, -edge), "#A6F2E3 #42C9B4 #17897C",
      { depth = 4, shade = "#0B554E" })
end

-- Bales of straw, as many as fit
function fair.blocks.straw(w, h)
  local function stalks(y, high, seed, color, wide, opacity)
    local chance = dice(seed)
    return line(each(math.floor(w * high / 130), function()
      return trace("M# #l# #", chance(4 - w / 2, w / 2 - 22), y - chance(5, high - 5), chance(9, 20), chance(-3, 3))
    end), color, wide, { opacity = opacity })
  end
  local count = math.floor(h / 60 + 0.5)
  local high = h / count
  return steps(count, function(i)
    local y = -i * high
    local bale = tools.box(-w / 2, y - high - 3, w, high + 3, 7)
    return solid(bale, "#FFF0B0 #FBD163 #D0922E", { depth = 8, shade = "#8A4E0A" }) ..
      stalks(y, high, 7 + i, "#B5741C", 1.4, 0.38) .. stalks(y, high, 9 + i, "#FFFBE0", 1.5, 0.6) ..
      line(trace("M# #V#M# #V#", -w * 0.32, y - high - 1, y, w * 0.32, y - high - 1, y), "#C4522E", 4)
  end)
end

local function step(x, w, h, color, place, block)
  local look = awards.colors[color]
  return at(x, 0, block(w, h) .. disc(-1, 6 - h / 2, 22, look.dark, { opacity = 0.35, blur = 2 }) ..
    ball(0, 4 - h / 2, 21, 21, look.ribbon) .. letters(place, 0, 15 - h / 2, 31, look.dark))
end

-- `things` are functions that draw the objects on the first, second and third step, with their foot at (0, 0).
function fair.steps(x, y, size, things, block)
  return at(x, y, spot(-8, 2, 170, 22, "#1F5A35", 0.5, 0.5) .. at(-90, -76, things[2]()) .. at(90, -64, things[3]()) ..
    step(-88, 92, 68, "silver", 2, block) .. step(88, 92, 56, "bronze", 3, block) .. at(0, -108, things[1]()) ..
    step(0, 98, 100, "gold", 1, block), size)
end

-- --- Flowers in pots

local clay = "#FFC09A #E58252 #A84A26"

-- An emoji of a flower in a pot, 60 wide, with its foot at (0, 0). `pot` is its colour.
function fair.pot(flower, size, pot)
  return oval(0, -1, 62, 10, "#3B2412", { opacity = 0.35, blur = 2 }) ..
    emoji(flower, 0, -34 - size * 0.42, size) .. solid("M-27 -42H27L20 -3Q0 2 -20 -3Z", pot or clay, { depth = 6 }) ..
    solid("M-31 -52H31V-40Q0 -34 -31 -40Z", pot or clay, { depth = 4 })
end

-- --- Harvest

function fair.pumpkin(x, y, size)
  local function rib(dx, half)
    local left, right = dx - half, dx + half
    local form = trace("M# -58Q# -64 # -30Q# 2 # 0Q# 2 # -30Q# -64 # -58Z", dx, right, right, right, dx, left, left, left, dx)
    return solid(form, "#FFC46A #F78A2A #C24E12", { depth = 7, shade = "#8A2A08", dark = 0.45 })
  end
  return at(x, y, oval(0, -2, 96, 14, "#3B2412", { opacity = 0.4, blur = 3 }) .. rib(-28, 20) .. rib(28, 20) ..
    rib(-16, 23) .. rib(16, 23) .. rib(0, 24) ..
    solid("M-6 -56Q-4 -70 -12 -80L2 -82Q8 -70 7 -56Z", "#B9D66A #6F9A3C #3F6A2A", { depth = 3 }), size)
end

return fair
