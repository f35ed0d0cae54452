-- The fountain: a basin, a pillar with two bowls, and a hedge of lavender around it. Origin: centre of the basin's
-- foot.
local colors = require "pictures/garden/colors"
local fountain = require "pictures/garden/fountain"
local bowl = fountain.bowl
local cos, sin, pi = math.cos, math.sin, math.pi

local fresh = { stone = colors.stone, shade = "#8A5A2C", joints = "#C9AE88", rim = "#FFFFFF #F8EBD3", under = "#C9AE88",
  inside = "#B48F62", water = "#2C9FC4 #4FC9DE #A9F0EC" }

-- --- Surroundings

local function paving()
  return oval(0, 14, 348, 124, "#B48A54") .. oval(0, 9, 348, 124, "#FFF3DA #EBD3A8") .. steps(34, function(i)
    local x, y = cos(2 * pi * i / 34), sin(2 * pi * i / 34)
    return line(trace("M# # # #", 152 * x, 9 + 53 * y, 173 * x, 9 + 61 * y), "#C9A574", 2.6)
  end)
end

-- A semicircular hedge behind the basin
local function lavender()
  local hedge, chance = {}, dice(12)
  for i = 1, 11 do
    local angle = pi + pi * (i - 0.5) / 11
    hedge[i] = { 176 * cos(angle), -30 + 68 * sin(angle), 27, 26 }
  end
  return leaves(hedge, "deep", 13, 11) .. each(35, function(i)
    local angle = pi + pi * (i - 0.5) / 35
    return ball(176 * cos(angle) + chance(-9, 9), -46 + 68 * sin(angle) + chance(-10, 8), 5.5, 7.5,
      i % 4 == 1 and colors.paleBlossom or "#E9DCFF #B195EE #7A58C4")
  end)
end

-- --- Stone

local function basin(look)
  local wall = solid("M-138 -40A138 44 0 0 1 138 -40V0A138 44 0 0 1 -138 0Z", look.stone,
    { depth = 13, way = { 1, 0, 0, 0.3 }, shade = look.shade })
  local joints = steps(9, function(i)
    local angle = (i - 4) * 0.34
    local x, y = 132 * sin(angle), 43 * cos(angle)
    return line(trace("M# #V#", x, y - 38, y - 3), look.joints, 2.5, { opacity = 0.7 })
  end)
  local gleam = look == fresh and spot(50, -26, 80, 18, "#FFFFFF", 0.5) ..
    line("M-84 -34A84 22 0 0 0 84 -34M-56 -36A56 14 0 0 0 56 -36", "#FFFFFF", 3, { opacity = 0.6 }) or ""
  return wall .. joints .. oval(0, -42, 292, 96, look.under) .. oval(0, -47, 292, 96, look.rim) ..
    oval(0, -47, 250, 76, look.inside) ..
    cut("M-125 -47A125 38 0 1 1 125 -47A125 38 0 1 1 -125 -47Z", oval(0, -38, 250, 76, look.water) .. gleam)
end

local function pillar(look)
  return solid("M-25 -34Q-13 -56 -14 -100Q-15 -116 -24 -126H24Q15 -116 14 -100Q13 -56 25 -34Q0 -24 -25 -34Z",
    look.stone, { depth = 9, way = { 1, 0, 0, 0 }, shade = look.shade })
end

-- Thin curtains of water, a jet, foam and drops
local function fallingWater()
  local jet = "M0 -176V-214M0 -206Q-8 -228 -22 -214M0 -206Q8 -228 22 -214M0 -212Q-3 -232 -10 -234M0 -212Q3 -232 10 -234"
  return fountain.curtains({ { 74, -126, 100, -44 }, { 40, -112, 56, -26 }, { 36, -174, 54, -126 },
    { 16, -166, 22, -114 } }, 11) .. line(jet, "#FFFFFF", 5, { opacity = 0.9 }) ..
    each({ { -100, -40, 17 }, { 100, -40, 17 }, { -56, -24, 14 }, { 56, -24, 14 } }, function(foam)
      return oval(foam[1], foam[2], foam[3] * 2.4, foam[3] * 0.9, "#FFFFFF", { opacity = 0.75 })
    end) .. fountain.drops(70, -246, -150, 4)
end

-- --- Old and restored

local function darkEarth() return spot(-16, 10, 180, 54, "#3A2E14", 0.5, 0.4) end

local function new()
  local look = fresh
  return paving() .. lavender() .. darkEarth() .. basin(look) .. pillar(look) .. bowl(-126, 76, 21, 30, look) ..
    solid("M-11 -124Q-6 -150 -12 -172H12Q6 -150 11 -124Q0 -118 -11 -124Z", look.stone,
      { depth = 6, shade = look.shade }) ..
    bowl(-174, 38, 11, 17, look) .. fallingWater()
end

-- Cracked and dry, with the broken upper bowl beside it
local function old()
  local look = fountain.old
  return darkEarth() .. basin(look) .. leaves({ { -60, -40, 34, 10 }, { 70, -34, 26, 8 } }, "old", 3, 8) ..
    weeds(-30, -30, 0.9, 5) .. weeds(44, -28, 0.8, 7) .. pillar(look) .. bowl(-126, 70, 19, 30, look) ..
    line("M-96 -34L-84 -18L-92 -6L-82 8M54 2L62 14L56 26", "#5E5846", 4) ..
    at(150, 26, solid(pebble(0, 0, 26, 15, 0.2, 3), look.stone, { depth = 6 }), 1, 12) ..
    at(-162, 30, solid(pebble(0, 0, 19, 12, 0.2, 5), look.stone, { depth = 5 })) ..
    leaves({ { -50, -128, 24, 9 } }, "old", 9, 8) ..
    weeds(-130, 34, 1, 2) .. weeds(104, 42, 1, 6) .. weeds(10, 48, 0.8, 11)
end

return { old = old, new = new }
