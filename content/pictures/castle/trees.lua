-- Topiary in white tubs: spirals beside the steps, animals beside the avenue. Origin of each: its foot.
local colors = require "pictures/garden/colors"
local ground = require "pictures/castle/ground"

local green = "#DDF58A #7CC95B #2B8250"
local function cutTo(path, depth)
  return solid(path, green, { depth = depth, shade = "#0F4638", light = "#FBFFB0" })
end

local function tub(wood, shade)
  local o = { depth = 5, shade = shade }
  return shadow(-8, 2, 44, 10, 0.6, 0.3) .. solid("M-27 -36H27L23 2H-23Z", wood, o) ..
    line("M-12 -32L-11 -2M12 -32L11 -2M-24 -18H24", shade, 2, { opacity = 0.2 }) ..
    solid("M-30 -42H30V-33H-30Z", wood, o)
end

-- --- Restored

-- A cone with a spiral up to its tip
local function spiral()
  local path = "M0 -176Q30 -104 34 -58Q34 -42 0 -42Q-34 -42 -34 -58Q-30 -104 0 -176Z"
  return cutTo(path, 13) .. cut(path, each({ { -58, 40 }, { -84, 34 }, { -109, 27 }, { -132, 20 }, { -152, 13 } },
    function(ring)
      local y, w = ring[1], ring[2]
      return line(trace("M# #Q0 # # #", -w, y + 7, y + 15, w, y - 13), "#124F3C", 6.5, { opacity = 0.6 }) ..
        line(trace("M# #Q0 # # #", -w, y + 13, y + 21, w, y - 7), "#DDF78C", 2.6, { opacity = 0.7 })
    end)) .. ball(0, -178, 6, 6, green)
end

-- Round shapes { x, y, rx, ry } of small leaves, from back to front; the last one has a face.
local function animal(forms)
  local chance = dice(6)
  local function eye(x) return ball(x, -108, 3.6, 4.2, "#2A6A58 #0C3A30") .. disc(x + 1.2, -109.6, 1.2, "#FFFFFF") end
  return each(forms, function(form)
    local x, y, rx, ry = table.unpack(form)
    local path = pebble(x, y, rx, ry, 0.02, 3, 12)
    return behind(path, "#0F4638", -2, 3, ' opacity="0.5"') .. cutTo(path, rx * 0.42) ..
      cut(path, steps(math.floor(rx * ry / 9), function(i)
        return oval(x + chance(-rx, rx), y + chance(-ry, ry), 4, 2.4, i % 2 == 0 and "#4FA850" or "#C4EC80",
          { opacity = 0.42 })
      end))
  end) .. eye(-8) .. eye(10) .. ball(1, -99, 4.6, 3.6, "#FFD3E2 #FF7FA9 #CF4479")
end

local function rabbit()
  return animal{ { -12, -146, 8, 25 }, { 13, -146, 8, 25 }, { 0, -62, 31, 27 }, { -13, -42, 13, 9 },
    { 15, -42, 13, 9 }, { 1, -106, 25, 22 } }
end
local function bear()
  return animal{ { -20, -128, 10, 10 }, { 22, -128, 10, 10 }, { 0, -63, 33, 28 }, { -15, -42, 13, 9 },
    { 17, -42, 13, 9 }, { 1, -106, 27, 23 } }
end

local function new(shape)
  return shadow(-20, 4, 50, 11, 0.45, 0.2) .. tub(colors.whiteWood, "#8A4F6E") ..
    ball(-27, -45, 4.5, 4.5, colors.brass) .. ball(27, -45, 4.5, 4.5, colors.brass) ..
    oval(0, -43, 52, 12, "#2B8250") .. shape()
end

-- --- Old: dead branches with some green left

local function old(seed)
  return tub("#C2B79E #A0957D #786D58", "#3E342E") ..
    leaves({ { -4, -52, 25, 12 }, { 14, -58, 12, 9 } }, "old", seed, 7) ..
    line("M-10 -48L-16 -74M4 -50L10 -76M10 -66L18 -72", "#7C6A50", 3) .. weeds(-21, 5, 0.44, seed) ..
    weeds(21, 5, 0.44, seed + 4)
end

-- Position, size and shape of each of the four
local list = { { 208, 926, 1, spiral }, { 560, 926, 1, spiral }, { 210, 1424, 1.35, rabbit },
  { 558, 1424, 1.35, bear } }

local trees = {}

function trees.old(i)
  local x, y, size = table.unpack(list[i])
  return at(x, y, old(i), size)
end

function trees.new(i)
  local x, y, size, shape = table.unpack(list[i])
  return ground.lawn:fresh(x, y - 4 * size, 42 * size, 25 * size) .. at(x, y, new(shape), size)
end

return trees
