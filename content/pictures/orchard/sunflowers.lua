-- Sunflowers in two rows along the front, left and right of the path. Origin: ground level.
local lawn = require("pictures/orchard/ground").lawn
local sin, cos, pi = math.sin, math.cos, math.pi

local sunflowers = {}

-- A ring of petals around a point
local function ring(x, y, size, far, shift, chance)
  local w = size * 0.2
  return steps(16, function(i)
    local angle = 2 * pi * (i + shift) / 16 + chance(-0.05, 0.05)
    local dx, dy = cos(angle), sin(angle) * 0.94
    local function p(along, aside) return x + dx * along - dy * aside, y + dy * along + dx * aside end
    local x1, y1 = p(size * 0.3, w)
    local x2, y2 = p(far * 0.8, w * 0.9)
    local x3, y3 = p(far, 0)
    local x4, y4 = p(far * 0.8, -w * 0.9)
    local x5, y5 = p(size * 0.3, -w)
    return trace("M# #Q# # # #Q# # # #Z", x1, y1, x2, y2, x3, y3, x4, y4, x5, y5)
  end)
end

local function leaf(x, y, size, side)
  return flat(trace("M# #Q# # # #Q# # # #Z", x, y, x + side * size * 0.5, y - size * 0.7, x + side * size * 1.05,
    y - size * 0.3, x + side * size * 0.7, y + size * 0.2, x, y), "#A9E26C #5BB152 #2F8350")
end

local function sunflower(x, y, high, size, lean, seed)
  local chance, hx, hy = dice(seed), x + lean, y - high
  local stem = trace("M# #Q# # # #", x, y, x - lean * 0.4, y - high * 0.6, hx, hy)
  return line(stem, "#2F8350", 9) .. line(stem, "#7CC95B", 4) .. leaf(x - 2, y - high * 0.3, size, -1) ..
    leaf(x + 2, y - high * 0.42, size, 1) .. leaf(x - 2, y - high * 0.56, size, -1) ..
    spot(hx - 4, hy + 8, size * 1.1, size * 1.05, "#1F4A2C", 0.4, 0.5) ..
    flat(ring(hx, hy, size, size * 1.04, 0.5, chance), "#FFD14A #F7A823 #DB7A12") ..
    flat(ring(hx, hy, size, size * 0.88, 1, chance), "#FFF08A #FFCB38 #F7A823") ..
    ball(hx, hy, size * 0.46, size * 0.44, "#A9683C #6E3A1C #43200F") ..
    ball(hx, hy, size * 0.26, size * 0.24, "#7A4A22 #4A2410")
end

-- Each row: from, to, the end with the tallest flowers
local rows = { { -196, 268, -196 }, { 500, 966, 966 } }

-- The tall ones are behind the short ones.
local function flowers(from, to, out, chance)
  return each({ { 32, 62, 96, 32 }, { 44, 56, 48, 28 } }, function(one)
    local begins, step, high, size = table.unpack(one)
    return every(step, from + begins, to - 20, function(x)
      local outside = 1 - math.min(1, math.abs(x - out) / 460)
      return sunflower(x + chance(-8, 8), 4, high + 76 * outside + chance(-8, 10), size + 8 * outside,
        chance(-10, 10), x + 400)
    end)
  end)
end

function sunflowers.new(i)
  local from, to, out = table.unpack(rows[i])
  local chance, hedge = dice(from % 50 + 14), {}
  for x = from + 14, to - 10, 44 do hedge[#hedge + 1] = { x, -36 + chance(-4, 4), 32, 44 } end
  return lawn:strip(from, to) .. faded(0.45, blur(6, area(from - 4, 0, to - from, 20, 10, "#1F5A35"))) ..
    leaves(hedge, "deep", 5, 13) .. flowers(from, to, out, chance) ..
    every(30, from + 8, to, function(x) return tuft(x, 12, 0.9, "#5AA845") end)
end

-- A withered flower, small enough to be covered by the restored row
local function withered(x, y, high, lean, seed)
  local stem = trace("M# #Q# # # #", x, y, x, y - high * 1.3, x + lean, y - high * 0.8)
  local head = flat(ring(0, 0, 17, 24, 0, dice(seed)), "#DDBB6A #B58C48 #86653A") ..
    solid(pebble(0, 0, 12, 12, 0.1, seed, 9), "#8C6A48 #5E452F #43301F", { depth = 4 })
  return line(stem, "#745F45", 7) .. line(stem, "#A99064", 3) .. at(x + lean, y - high * 0.72, head, { 1, 0.78 }, lean)
end

function sunflowers.old(i)
  local from, to = table.unpack(rows[i])
  local chance = dice(from % 50 + 14)
  return spot((from + to) / 2, 6, (to - from) * 0.55, 30, "#A9975C", 0.7, 0.5) ..
    every(38, from + 20, to - 14, function(x)
      return withered(x + chance(-6, 6), chance(-2, 8), chance(46, 70), chance(-24, 24), x + 300)
    end) .. every(40, from + 10, to - 8, function(x)
      return weeds(x + chance(-10, 10), 14, chance(0.7, 1), x + 300)
    end)
end

return sunflowers
