-- The fountain on its flower island: a wide basin, from whose rim thin jets arc to the centre. Origin: the island's
-- centre.
local colors = require "pictures/garden/colors"
local fountain = require "pictures/garden/fountain"
local cos, sin, pi = math.cos, math.sin, math.pi

local fresh = { stone = "#FFFDF2 #FCE6C4 #D9AE86", shade = "#8A4F6E", rim = "#FFFFFF #FFF0D2", under = "#CFA27A",
  inside = "#B98A66", water = "#1F9CCB #45C6E4 #A8F2F0" }
local rim = -34  -- y of the basin's edge

-- --- Stone

local function basin(look, rx, ry, high)
  local foot = rim + high
  local side = trace("M# #A# # 0 0 0 # #V#A# # 0 0 1 # #Z", -rx, rim, rx, ry, rx, rim, foot, rx, ry, -rx, foot)
  return solid(side, look.stone, { depth = 10, way = { 1, 0, 0, 0.3 }, shade = look.shade }) ..
    oval(0, rim, rx * 2 + 10, ry * 2 + 6, look.under) .. oval(0, rim - 4, rx * 2 + 10, ry * 2 + 6, look.rim) ..
    oval(0, rim - 3, rx * 2 - 16, ry * 2 - 12, look.inside) .. oval(0, rim + 1, rx * 2 - 18, ry * 2 - 18, look.water)
end

local function bowl(y, rx, high, look) return fountain.bowl(y, rx, rx * 0.26, high, look) end

local function column(foot, top, w, look)
  local y = (foot + top) / 2
  return solid(trace("M# #Q# # # #H#Q# # # #Z", -w * 1.7, foot, -w * 0.7, y, -w * 1.2, top, w * 1.2, w * 0.7, y,
    w * 1.7, foot), look.stone, { depth = w * 0.6, way = { 1, 0, 0, 0 }, shade = look.shade })
end

-- --- The island

-- A lawn with a kerb, exactly in the opening of the avenue
local function island()
  return oval(-1, -3, 270, 138, "#B98A58", { opacity = 0.7 }) .. oval(0, -6, 268, 137, "#FFFFFF #FBE8C8") ..
    oval(0, -5, 256, 127, "#B9E268 #86CA56")
end

-- Roses and lavender, alternating on half a ring. The half behind the basin is drawn first.
local function flowers(isFront)
  local chance, bushes = dice(isFront and 5 or 4), {}
  for i = 1, 14 do
    local angle = pi * (i - 0.5) / 14 + (isFront and 0 or pi)
    bushes[i] = { 116 * cos(angle), 4 + 50 * sin(angle), 17, 12 }
  end
  return leaves(bushes, "green", 6, 7) .. each(bushes, function(bush, i)
    return each(3, function(k)
      local x, y = bush[1] - 11 + k * 6 + chance(-3, 3), bush[2] - 5 + chance(-6, 4)
      return i % 2 == 0 and rose(x, y, 5.2, k == 2) or ball(x, y - 2, 4.2, 6, "#F1E6FF #B89BF2 #7C5CC6")
    end)
  end)
end

-- --- Water: jets from the rim, thin curtains from the bowls, foam and drops

local function water()
  local jets = each({ -0.92, -0.62, -0.3, 0.3, 0.62, 0.92 }, function(t)
    local x, y = 88 * t, rim + 22 * math.sqrt(1 - t * t)
    return trace("M# #Q# # # #", x, y, x * 0.82, y - 74, x * 0.34, y - 12)
  end)
  local top = "M0 -146V-186M0 -176Q-7 -198 -19 -184M0 -176Q7 -198 19 -184M0 -184Q-3 -202 -9 -203M0 -184Q3 -202 9 -203"
  return fountain.curtains({ { 20, -140, 31, -98 }, { 46, -94, 58, rim }, { 24, -88, 32, rim } }, 9) ..
    line(jets, "#D9F8FF", 5.5, { opacity = 0.5 }) .. line(jets, "#FFFFFF", 2.6, { opacity = 0.95 }) ..
    line(top, "#FFFFFF", 4, { opacity = 0.95 }) .. each({ -58, -32, 32, 58 }, function(x)
      return oval(x, rim + 2, 28, 9, "#FFFFFF", { opacity = 0.75 })
    end) .. fountain.drops(62, -204, -110, 3.2)
end

-- --- Old and restored

local function new()
  local look = fresh
  return island() .. flowers(false) .. spot(-10, 14, 118, 38, "#1F4A2C", 0.5, 0.4) .. basin(look, 94, 29, 40) ..
    line("M-62 -30A62 14 0 0 0 62 -30M-40 -32A40 9 0 0 0 40 -32", "#FFFFFF", 2.4, { opacity = 0.6 }) ..
    column(rim + 6, -94, 11, look) .. bowl(-96, 52, 24, look) .. column(-98, -140, 6, look) ..
    bowl(-140, 25, 13, look) .. ball(0, -147, 7, 7, colors.brass) .. water() .. flowers(true)
end

-- Cracked and dry, with broken bowls beside it. Must stay within the island.
local function old()
  local look = fountain.old
  return spot(-6, 14, 112, 36, "#3A2E14", 0.5, 0.4) .. basin(look, 84, 24, 36) ..
    leaves({ { -36, -32, 24, 7 }, { 40, -30, 20, 6 } }, "old", 3, 7) .. column(rim + 6, -58, 10, look) ..
    weeds(-22, -26, 0.45, 5) .. weeds(28, -24, 0.45, 7) ..
    line("M-58 -10L-50 2L-56 12M34 -4L42 8L36 18", "#5E5846", 3) ..
    at(72, 28, solid(pebble(0, 0, 19, 10, 0.2, 3), look.stone, { depth = 5 }), 1, 10) ..
    at(-82, 26, solid(pebble(0, 0, 15, 9, 0.2, 5), look.stone, { depth = 4 })) .. weeds(-50, 36, 0.6, 2) ..
    weeds(40, 40, 0.6, 6) .. weeds(100, 16, 0.5, 9)
end

return { old = old, new = new }
