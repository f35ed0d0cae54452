-- Large objects in the House of the Sun
local gems, tools = require "pictures/mine/gems", require "pictures/mine/tools"
local form = tools.form
local gold, stone = "#FFF6B8 #FFD048 #E8931F #A8560F", "#FFF0C4 #F7C67C #C47A42"

local things = {}

-- A sun with a face, 114 wide with its rays
function things.sun(x, y, size)
  local rays = steps(16, function(i)
    return at(0, 0, flat("M-7 -33L0 -57L7 -33Z", "#FFF0A0 #FFB52E"), i % 2 == 0 and 1 or 0.86, i * 22.5)
  end)
  return at(x, y, rays .. disc(0, 2, 37, "#A8560F") .. ball(0, 0, 36, 36, gold) .. disc(-12, -5, 4.2, "#8E4A0C") ..
    disc(12, -5, 4.2, "#8E4A0C") .. line("M-13 9Q0 20 13 9", "#8E4A0C", 4.2) .. oval(-20, 6, 11, 7, "#FF9A5A") ..
    oval(20, 6, 11, 7, "#FF9A5A"), size)
end

-- A golden disc with rays, as carved into walls
function things.disc(x, y, size)
  local rays = steps(16, function(i)
    return at(0, 0, flat("M-8 -38L0 -62L8 -38Z", "#FFE88A #FFBE3C"), i % 2 == 0 and 1 or 0.84, i * 22.5)
  end)
  return at(x, y, spot(0, 0, 96, 96, "#FFF6C0", 0.7) .. rays .. disc(0, 2, 40, "#C9761C") .. ball(0, 0, 39, 39, gold) ..
    disc(0, 0, 27, "#FFF3B0 #FFC94F") .. disc(0, 0, 17, gold), size)
end

-- A block of warm stone
local function block(x, y, w, h, r) return solid(tools.box(x, y, w, h, r or 5), stone,
  { depth = 6, shade = "#6E2A2A" }) end
things.block = block

-- A column from its foot upwards, with golden ends
function things.column(x, y, w, h)
  local grooves = trace("M# #V#M# #V#", x - w * 0.16, y - 8, y - h + 8, x + w * 0.18, y - 8, y - h + 8)
  return solid(tools.box(x - w / 2, y - h, w, h, 3), stone, { depth = w * 0.26, shade = "#6E2A2A", way = { 1, 0, 0, 0 },
      inside = line(grooves, "#B9703A", w * 0.09, { opacity = 0.5 }) }) ..
    tools.plate(x - w * 0.7, y - h - 4, w * 1.4, w * 0.5, "gold", 4) ..
    tools.plate(x - w * 0.7, y - w * 0.36, w * 1.4, w * 0.5, "gold", 4)
end

-- --- A fire bowl

function things.fire_bowl()
  return tools.shadow(172) .. spot(0, -36, 108, 76, "#FFB43A", 0.62) .. emoji("1f525", -34, -26, 84, { turn = -10 }) ..
    emoji("1f525", 36, -24, 80, { turn = 10 }) .. emoji("1f525", 0, -40, 118) .. block(-48, 68, 96, 20) ..
    form("M-18 70Q-10 50 -22 38H22Q10 50 18 70Z", "gold", 6) ..
    solid("M-86 -4H86Q80 46 26 48H-26Q-80 46 -86 -4Z", gold, { depth = 14, shade = "#7A2A0C" }) ..
    tools.plate(-92, -14, 184, 20, "gold", 9) .. each({ -50, 0, 50 }, function(x, i)
      return disc(x, 21, 10, "#A8560F") .. gems.crystal(x, 30, 15, 18, i == 2 and "pink" or "teal", 0)
    end)
end

-- --- A fountain with the sun on it

local function jets()
  return each({ { -1, 62 }, { 1, 62 }, { -1, 36 }, { 1, 36 } }, function(one)
    local path = trace("M0 -24Q# -52 # 38", one[1] * one[2] * 0.7, one[1] * one[2])
    return line(path, "#FFFFFF", 8, { opacity = 0.9 }) .. line(path, "#8FE6F6", 4.4)
  end)
end

function things.sun_fountain()
  return tools.shadow(188) .. oval(0, 44, 184, 56, "#B9703A") .. oval(0, 42, 172, 46, "#FFF6D6 #F7C67C") ..
    oval(0, 44, 152, 36, "#BDF6FF #3FC0E0 #1C87BE") .. oval(20, 38, 60, 7, "#FFFFFF", { opacity = 0.6 }) ..
    form("M-15 50Q-9 10 -13 -20H13Q9 10 15 50Z", "gold", 6) .. jets() .. things.sun(0, -42, 0.92) ..
    solid("M-92 46Q0 84 92 46L84 74Q0 102 -84 74Z", stone, { depth = 9, shade = "#6E2A2A", inside =
      line("M-58 62V92M-20 70V98M20 70V98M58 62V92", "#B9703A", 3, { opacity = 0.5 }) }) ..
    line("M-92 46Q0 84 92 46", "#FFE58A", 7) .. emoji("1f98b", 72, -50, 34, { turn = 14 })
end

-- --- The shrine

function things.shrine()
  return tools.shadow(290) .. steps(3, function(i) return block(15 * i - 140, 72 - i * 14, 280 - 30 * i, 17) end) ..
    area(-92, -40, 184, 86, 8, "#5A1F3C #A8484A") .. spot(0, 10, 92, 58, "#FFC94F", 0.95) ..
    each({ -104, -58, 58, 104 }, function(x) return things.column(x, 44, 22, 82) end) ..
    block(-130, -54, 260, 16) .. solid("M-116 -54Q-60 -92 0 -94Q60 -92 116 -54Z", "#FFB08C #E8644A #A8324A",
      { depth = 9, shade = "#5A1228" }) .. things.sun(0, -62, 0.62) .. spot(0, 6, 46, 40, "#FFFBE0", 0.9) ..
        emoji("1f48e", 0, 8, 62) ..
    emoji("1f525", -126, 36, 34) .. emoji("1f525", 126, 36, 34) .. tools.plate(-138, 48, 24, 14, "gold", 5) ..
    tools.plate(114, 48, 24, 14, "gold", 5)
end

-- --- A low double door

function things.sun_door()
  return each({ -1, 1 }, function(side)
    return at(0, 0, solid(tools.box(2, -38, 76, 80, 6), "#FFB08C #E8644A #A8324A", { depth = 8, shade = "#5A1228" }) ..
      edge(10, -30, 60, 64, 6, "#FFD048", 4) .. gems.crystal(54, 24, 14, 20, "teal", 0), { side, 1 })
  end) .. block(-98, -46, 22, 90) .. block(76, -46, 22, 90) .. things.sun(0, 0, 0.66)
end

return things
