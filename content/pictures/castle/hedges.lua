-- Rose hedges on both sides of the avenue, with low box hedges in front. Origin: foot of the box, centre of the avenue.
local ground = require "pictures/castle/ground"

local gap, far = 141, 470  -- distances of their beginning and end from the centre
local fills = { "#FFB3A0 #F4506A #B3204E", "#FFD3E2 #FF7FA9 #CF4479", "#FFFFFF #FFF0DC #F0BE9A",
  "#FFF0A8 #FFC94A #E0922A" }

local function sides(draw) return draw(-far, -gap) .. draw(gap, far) end

-- A rose with shaded petals
local function bloom(x, y, size, fill)
  local function petal(x1, y1, cx, cy, x2, y2)
    return trace("M# #Q# # # #", x + x1 * size, y + y1 * size, x + cx * size, y + cy * size, x + x2 * size,
      y + y2 * size)
  end
  return disc(x - size * 0.12, y + size * 0.3, size, "#12503C", { opacity = 0.35 }) .. ball(x, y, size, size, fill) ..
    line(petal(-0.55, -0.1, -0.1, 0.75, 0.6, 0) .. petal(-0.3, -0.3, 0.1, -0.75, 0.45, -0.2), fill:match "%S+$",
      size * 0.15, { opacity = 0.5 }) .. ball(x + size * 0.06, y - size * 0.12, size * 0.34, size * 0.3, fill)
end

-- A low box hedge of small leaves with a wavy upper edge
local function box(from, to)
  local count, chance = math.floor((to - from) / 46 + 0.5), dice(9)
  local w = (to - from) / count
  local path = trace("M# -2V-26", from) .. steps(count, function(i)
    return trace("Q# -46 # -28", from + (i + 0.5) * w, from + (i + 1) * w)
  end) .. trace("V-2Q# 4 # 4H#Q# 4 # -2Z", to, to - 6, from + 6, from, from)
  return faded(0.5, blur(6, area(from - 10, -8, to - from, 20, 8, "#1F5A35"))) ..
    solid(path, "#B9E268 #5FB456 #2B8250", { depth = 10, way = fromAbove, shade = "#12503C", light = "#F4FFA8" }) ..
    cut(path, steps(math.floor((to - from) / 3.2), function()
      local y = chance(-35, 0)
      return oval(chance(from, to), y, 6, 3.6, y < -20 and "#E4F898" or "#7CC65A", { opacity = 0.5 })
    end))
end

-- Roses in groups of one colour
local function hedge(from, to)
  local crown, roses, chance = {}, {}, dice(11)
  for x = from + 20, to - 10, 40 do crown[#crown + 1] = { x, -54 + chance(-4, 4), 30, 34 } end
  for x = from + 8, to - 2, 10 do
    roses[#roses + 1] = bloom(x, -58 + chance(-24, 18), chance(7, 11), fills[math.floor((x + 600) / 62) % 4 + 1])
  end
  return leaves(crown, "deep", 5, 11) .. table.concat(roses)
end

-- A rose tree: a stem with a round top
local function standard(x, i)
  local chance = dice(i + 2)
  return line(trace("M# -50V-106", x), "#8C5A33", 6) .. leaves({ { x, -122, 30, 28 } }, "green", i + 2, 9) ..
    steps(12, function(k)
      local angle, away = k * 2.4, math.sqrt((k + 0.3) / 12)
      return bloom(x + 27 * away * math.cos(angle), -123 + 25 * away * math.sin(angle), chance(6.5, 9),
        fills[i % 4 + 1])
    end)
end

local function new()
  local function fresh(from, to)
    local fill = ground.lawn:color(1270) .. " " .. ground.lawn:color(1330)
    return blur(7, area(from - 10, -34, to - from + 20, 62, 18, fill))
  end
  return sides(fresh) .. each({ -440, -352, -264, -176, 176, 264, 352, 440 }, standard) .. sides(hedge) .. sides(box) ..
    emoji("1f98b", -214, -92, 30, { turn = -16 }) .. emoji("1f98b", 232, -152, 24, { turn = 20 })
end

-- Overgrown, with gaps and faded roses
local function old()
  local function wild(from, to)
    local crown, plants, chance = {}, {}, dice(3)
    for x = from + 24, to - 14, 58 do
      if chance(0, 1) < 0.72 then crown[#crown + 1] = { x, -24 + chance(-6, 4), chance(20, 32), chance(17, 27) } end
      plants[#plants + 1] = weeds(x + 20, 2, chance(0.6, 0.85), math.floor(x + 700))
    end
    return spot((from + to) / 2, 0, (to - from) / 2, 20, "#A5934E", 0.7, 0.6) .. leaves(crown, "old", 4, 10) ..
      table.concat(plants)
  end
  return sides(wild) .. each({ { -190, -30 }, { 178, -28 }, { 280, -34 }, { -290, -26 } }, function(one)
    return emoji("1f940", one[1], one[2], 30)
  end)
end

return { old = old, new = new }
