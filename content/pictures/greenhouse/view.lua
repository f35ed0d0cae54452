-- The view through the panes: the garden with its cottage, on a rainy evening.
local sky = require "pictures/garden/sky"
local garden = require "pictures/greenhouse/garden"

local left, top, w = -192, -88, 1152

local function clouds()
  return blur(9, each({ { -120, 20, 2.6 }, { 90, -30, 3 }, { 330, 40, 2.2 }, { 520, -20, 3.2 }, { 760, 30, 2.6 },
    { 930, -10, 2.4 }, { 210, 170, 1.8 }, { 640, 180, 1.9 } }, function(one, i)
    return sky.cloud(one[1], one[2], one[3], i % 2 == 0 and 0.6 or 0.44)
  end))
end

local function hill(edge, fill)
  local path = smooth(edge)
  return flat(path .. trace("V#H#Z", 1000, edge[1][1]), fill, "", fromAbove)
end

local function bushes()
  return leaves({ { -150, 640, 130, 170 }, { 6, 690, 100, 100 }, { 110, 720, 60, 50 } }, "deep", 5, 34) ..
    leaves({ { 720, 690, 100, 90 }, { 880, 640, 140, 180 }, { 640, 724, 50, 40 } }, "deep", 9, 34)
end

-- Light in the windows of the cottage, and its reflection on the wet lawn
local function lit()
  return each({ { 322, 599 }, { 369, 599 }, { 437, 540 }, { 437, 599 } }, function(one)
    return spot(one[1], one[2], 17, 20, "#FFF0A0", 1, 0.55) .. spot(one[1], one[2], 64, 56, "#FFC84A", 0.5)
  end) .. spot(400, 668, 130, 24, "#FFE9A0", 0.6)
end

local view = {}

function view.draw()
  return area(left, top, w, 1100, 0, "#6FA9C6 #9CC9D8 #C9E4E2 #D8EEDD") .. clouds() ..
    blur(2.4, hill({ { -192, 440 }, { 20, 400 }, { 240, 452 }, { 480, 420 }, { 700, 390 }, { 960, 430 } },
      "#8DC0BC #79B0A8") .. area(left, 500, w, 80, 0, "#6FB7CC #93D0D4") ..
      hill({ { -192, 590 }, { 160, 556 }, { 420, 574 }, { 700, 552 }, { 960, 584 } }, "#9CD08A #6FB476 #559A68") ..
      at(232, 644, garden.tree(), 0.56) .. at(386, 640, garden.cottage(), 0.5) .. lit() .. bushes()) ..
    area(left, top, w, 1100, 0, "#A9D3E2 #C4E2E4", { opacity = 0.3 })
end

-- After the search: blue sky, the sun on the right, a rainbow over the cottage
function view.rainbow()
  local function cloud(x, y, size) return sky.cloud(x, y, size, 0.9) end
  local bands = each({ "#FF7A6B", "#FFB04A", "#FFE35C", "#7ED957", "#4FB8F0", "#A98BF0" }, function(color, i)
    local r = 372 - i * 13
    return line(trace("M# 640A# # 0 0 1 # 640", 384 - r, r, r, 384 + r), color, 14, { opacity = 0.75 })
  end)
  local blue = area(left - 80, top - 80, w + 160, 430, 0, "#3FB4EC #7FD2F6 #D9F5F4")
  return blur(28, blue, 0.8) .. cloud(90, 120, 1.5) .. cloud(600, 60, 1.2) .. cloud(-110, 10, 1.7) ..
    spot(850, -10, 420, 380, "#FFFBE0", 0.95, 0.1) .. blur(4, bands)
end

-- The size of the rain picture, which tiles in both directions: thin parallel lines
view.rainSize = 256

function view.rain()
  local chance, size = dice(31), view.rainSize
  return each(26, function(i)
    local x, y, long = chance(0, size), chance(0, size), chance(24, 62)
    local drop = each({ -size, 0, size }, function(dx)
      return each({ -size, 0 }, function(dy) return trace("M# #l# #", x + dx, y + dy, -long * 0.16, long) end)
    end)
    return line(drop, "#FFFFFF", 1.4 + long * 0.018, { opacity = i % 3 == 0 and 0.55 or 0.35 })
  end)
end

return view
