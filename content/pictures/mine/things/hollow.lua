-- Large objects in the Mushroom Hollow
local tools = require "pictures/mine/tools"
local form = tools.form

local things = {}

-- Mushroom caps: the fill, its shade, the underside, the light around it
local red = { "#FF9A9A #F04E5E #B0264A", "#5E0F34", "#F6D9B4", "#FFB0A0" }
local blue = { "#9FF3F0 #3FC4D6 #1C7FA8", "#0B3C5C", "#D6F4E6", "#9BFFF0" }

-- A mushroom, 132 wide and 136 high. `thick` widens its foot.
local function mushroom(x, y, size, look, turn, thick)
  local half = thick or 17
  return at(x, y, form(trace("M# 4Q# -40 # -76H#Q# -40 # 4Q0 12 # 4Z", -half, -half * 0.5, -half * 0.84, half * 0.84,
      half * 0.6, half * 1.1, -half), "cream", 8) .. oval(0, -69, 100, 22, look[3]) ..
    solid("M-66 -64Q-64 -132 0 -136Q64 -132 66 -64Q0 -84 -66 -64Z", look[1], { depth = 14, shade = look[2], inside =
      each({ { -26, -104, 24, 17 }, { 18, -116, 28, 17 }, { 42, -84, 18, 15 }, { -2, -86, 15, 9 },
        { -50, -78, 13, 10 } },
        function(dot) return oval(dot[1], dot[2], dot[3], dot[4], "#FFFFFF") end) }), size, turn)
end
things.mushroom = function(x, y, size, isBlue, turn) return mushroom(x, y, size, isBlue and blue or red, turn) end

-- --- A house in a mushroom

local function window(x, y, size)
  return at(x, y, disc(0, 0, 12, "#FFFFFF #D9B98C") .. disc(0, 0, 8.5, "#FFFBD0 #FFC94F") ..
    line("M0 -8V8M-8 0H8", "#FFFFFF", 2.4), size)
end

local function door()
  return form("M-17 0V-32Q-17 -52 0 -52Q17 -52 17 -32V0Z", "wood", 3) ..
    form("M-12 0V-31Q-12 -46 0 -46Q12 -46 12 -31V0Z", "blue", 4) .. disc(7, -20, 2.8, "#FFE07A")
end

function things.mushrooms()
  return tools.shadow(184) .. mushroom(-64, 82, 0.62, blue, -8) .. mushroom(0, 84, 1.32, red, 0, 30) ..
    at(0, 86, door(), 1.1) .. window(24, 12, 0.74) .. mushroom(66, 84, 0.5, blue, 9) ..
    mushroom(40, 88, 0.3, red, -6) .. leaves({ { -44, 84, 18, 10 }, { 74, 84, 16, 9 } }, "deep", 4, 7) ..
    area(-24, 86, 48, 9, 4, "#FFFFFF #D9C7A4")
end

-- --- A tree with light in its hollow

local function trunk()
  local path = "M-86 88Q-50 76 -48 30Q-46 -20 -58 -66H58Q44 -20 48 30Q52 74 88 88Q50 92 30 82Q6 96 -22 84" ..
    "Q-52 94 -86 88Z"
  local bark = line("M-38 -50Q-26 10 -40 64M36 -52Q26 -4 38 60M-14 -56Q-10 -44 -14 -30M16 62Q20 74 14 82", "#5A3218", 4,
    { opacity = 0.45 })
  return form(path, "wood", 13, { inside = bark })
end

function things.hollow_tree()
  local hole = "M-28 34Q-34 -20 2 -26Q34 -20 28 34Q0 48 -28 34Z"
  return tools.shadow(186) .. trunk() .. line(hole, "#7A4522", 12) .. line(hole, "#F2C08A", 5) ..
    flat(hole, "#4A2410 #6E3A18") .. cut(hole, spot(0, 26, 46, 48, "#FFD75C", 0.95) ..
      spot(0, 34, 26, 22, "#FFFBD0", 1)) ..
    emoji("1f994", 1, 20, 46) .. leaves({ { 0, -68, 84, 32 }, { -50, -54, 42, 26 }, { 52, -56, 40, 26 } }, "green", 8,
      14) .. mushroom(-58, 86, 0.26, red, -10) .. mushroom(62, 88, 0.22, blue, 8) ..
    each({ { -20, -8 }, { 18, -14 }, { 40, 2 }, { -44, 14 } }, function(fly)
      return spot(fly[1], fly[2], 11, 11, "#F6FF9A", 0.95) .. disc(fly[1], fly[2], 2.4, "#FFFFFF")
    end)
end

-- --- A fallen trunk covered with plants

local function rings()
  return oval(112, 20, 62, 104, "#7A4522") .. oval(113, 19, 52, 92, "#FFE3B0 #E9B070") ..
    each({ 0.76, 0.52, 0.28 }, function(part)
      return line(trace("M# 19a# # 0 1 0 # 0a# # 0 1 0 # 0", 113 - 26 * part, 26 * part, 46 * part, 52 * part,
        26 * part, 46 * part, -52 * part), "#B9763A", 3, { opacity = 0.7 })
    end)
end

function things.trunk()
  local log = "M-132 -24Q-140 -40 -120 -36Q0 -44 112 -32Q138 -20 138 20Q138 62 112 72Q0 84 -124 74Q-146 70 -138 50" ..
    "Q-148 40 -136 26Q-148 8 -132 -24Z"
  local moss = {}
  for i = 0, 7 do moss[i + 1] = { -112 + i * 26, -34 + (i * 5) % 7, 20, 11 + (i * 3) % 6 } end
  return tools.shadow(284) .. mushroom(-92, -26, 0.4, blue, -8) .. mushroom(-48, -28, 0.54, red, 3) ..
    form(log, "wood", 18, { inside = line("M-120 8Q-40 2 70 10M-128 40Q-20 34 60 46M-90 60Q0 58 50 62", "#6A3A1C", 4,
      { opacity = 0.5 }) }) .. rings() .. leaves(moss, "green", 3, 9) ..
    oval(-40, 26, 44, 34, "#5A3018") .. oval(-39, 28, 34, 26, "#2E1A10") .. emoji("1f40c", 32, -52, 54) ..
    leaves({ { -130, 72, 20, 14 }, { 134, 76, 16, 10 } }, "deep", 7, 8) .. mushroom(78, 90, 0.3, red, 6) ..
    emoji("1f41e", -4, 4, 24, { turn = -20 })
end

-- --- Thorns across a path

local function thorns(path, list)
  return line(path, "#123C2C", 14) .. line(path, "#4FA04C", 10) .. line(path, "#B9E86A", 3, { opacity = 0.8 }) ..
    each(list, function(one)
      return at(one[1], one[2], flat("M-5 0L0 -15L5 0Z", "#FFF6D0 #A8C46A"), 1, one[3])
    end)
end

function things.thorns()
  return thorns("M-94 32Q-60 -44 -14 -10T92 -22", { { -70, -8, -46 }, { -38, -22, -10 }, { 20, -2, 160 },
      { 62, -6, 10 } }) ..
    thorns("M-92 -20Q-40 50 8 14T94 30", { { -62, 14, 200 }, { -30, 26, 20 }, { 46, 2, 0 }, { 78, 20, 150 } }) ..
    leaves({ { -84, 28, 13, 11 }, { 84, 26, 14, 12 }, { -8, 2, 12, 10 }, { 78, -26, 12, 9 }, { -86, -24, 11, 9 } },
      "deep", 6, 7) .. rose(-48, 2, 11) .. rose(34, 14, 12) .. rose(4, -18, 9, true)
end

return things
