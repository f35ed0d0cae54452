-- Large objects in the Valley of Bones
local tools = require "pictures/mine/tools"
local form, beam = tools.form, tools.beam
local sin, pi = math.sin, math.pi

local things = {}

-- --- The excavators' tent

function things.tent()
  local roof = "M0 -84L-96 78Q-50 88 0 84Q50 88 96 78Z"
  local stripes = "M0 -84L-62 90H-38ZM0 -84L-14 90H14ZM0 -84L62 90H38ZM0 -84L-110 90H-86ZM0 -84L110 90H86Z"
  local mouth = "M0 -34L-30 84Q0 88 30 84Z"
  return tools.shadow(190) .. beam(0, 0, 0, -96, 9, 3) .. form("M3 -97L34 -88L3 -78Z", "teal", 3) ..
    solid(roof, "#FFFDF0 #FFEFC8 #E2BC84", { depth = 14, shade = "#7A3F1C", inside = shape(stripes, "#F2764A") }) ..
    rounding(roof, { depth = 14, shade = "#7A2A1C" }) .. flat(mouth, "#6E3A1E #3E1E14") ..
    cut(mouth, spot(4, 70, 40, 56, "#FFC94F", 0.9) .. emoji("1f9b4", 0, 66, 44, { turn = -14 })) ..
    solid("M0 -38Q-20 20 -42 84L-28 85Q-6 20 0 -38Z", "#FFFDF0 #F6DDB0", { depth = 5 }) ..
    solid("M0 -38Q20 20 42 84L28 85Q6 20 0 -38Z", "#FFFDF0 #F6DDB0", { depth = 5 }) ..
    emoji("1faa3", -74, 66, 46) .. emoji("26cf-fe0f", 74, 62, 56, { turn = -16 })
end

-- --- A crane with a basket

local function basket()
  return line("M62 -58V-6M62 -6L36 16M62 -6L88 16", "#7A4A22", 4) .. emoji("1f9b4", 52, 10, 40, { turn = 30 }) ..
    emoji("1f41a", 76, 12, 32) .. form("M32 16H92L84 50Q62 58 40 50Z", "wood", 8, { inside =
      line("M30 28H96M34 40H92M48 14L50 56M62 14V58M76 14L74 56", "#7A4522", 3, { opacity = 0.45 }) }) ..
    tools.plate(28, 12, 68, 11, "gold", 5)
end

function things.crane()
  return tools.shadow(180) .. beam(-76, 84, -38, -58, 15, 4) .. beam(2, 84, -34, -58, 15, 6) ..
    beam(-70, 40, -4, 40, 12, 7) .. beam(-84, -28, 84, -70, 17, 9) .. tools.rope("M-36 -44Q-30 10 -38 30", 5) ..
    basket() .. tools.wheel(-36, 40, 25) .. line("M-36 40L-14 58", "#5E1A1E", 9) ..
      line("M-36 39L-14 57", "#EE6A45", 6) ..
    ball(-12, 59, 7, 7, "#FFF0C8 #FFCB4F #D98A1E") .. disc(-36, -42, 11, "#FFE58A #D98A1E") ..
      disc(-36, -42, 5, "#7A3F0C") ..
    disc(62, -62, 9, "#FFE58A #D98A1E") .. disc(62, -62, 4, "#7A3F0C") .. tools.plate(-92, 80, 108, 12, "wood", 5) ..
    emoji("1faa8", -78, -22, 30)
end

-- --- The skeleton of a giant

-- A bone along a path, with its dark edge
local function bone(path, wide)
  return line(path, "#B98A5A", wide + 4, { more = 'transform="translate(-1.5 2.5)"' }) .. line(path, "#FFFBEC", wide)
end

-- A point on the spine, from the tip of the tail (0) to the head (2)
local function back(t)
  local a, b, c = { -136, 22 }, { -76, -52 }, { 2, -44 }
  if t > 1 then a, b, c, t = { 2, -44 }, { 54, -38 }, { 76, -72 }, t - 1 end
  local function place(k) return (1 - t) ^ 2 * a[k] + 2 * (1 - t) * t * b[k] + t * t * c[k] end
  return place(1), place(2)
end

local function skull()
  return form("M-26 -14Q-20 -38 8 -36Q30 -34 54 -12Q62 -2 52 4L10 10Q-24 14 -26 -14Z", "bone", 8) ..
    form("M-10 12L48 10Q52 18 42 20L2 24Q-10 22 -10 12Z", "bone", 4) .. ball(0, -14, 9, 9, "#7A4A2A #4A2A1A") ..
    disc(3, -17, 2.6, "#FFFFFF") .. disc(42, -8, 2.6, "#7A4A2A") ..
    flat("M14 8l4 7l4 -7zM26 7l4 7l4 -7zM38 6l4 6l4 -6z", "#FFFFFF")
end

local function leg(x, y, turn)
  return at(x, y, bone("M0 0Q14 18 4 40M4 40Q-2 58 6 74", 10) .. ball(4, 40, 8, 7, "#FFFFFF #E6CDA0") ..
    bone("M6 76H24M6 76L20 84", 7), 1, turn)
end

function things.skeleton()
  local ribs = steps(8, function(i)
    local x, y = back(0.5 + i * 0.085)
    local long = 30 + 34 * sin((i + 1) / 9 * pi)
    return bone(trace("M# #Q# # # #", x, y, x + 20, y + long * 0.5, x + 5, y + long), 7)
  end)
  local spine = steps(19, function(i)
    local x, y = back(0.03 + i * 0.106)
    local size = 9.5 - math.abs(i - 9) * 0.34
    return ball(x, y, size, size * 0.88, "#FFFFFF #F6E8CC #CBA878")
  end)
  return tools.shadow(284) .. at(0, 22, leg(-34, -28, 8) .. leg(26, -24, -2) .. ribs .. leg(-56, -26, 14) ..
    leg(4, -26, 2) .. bone("M-136 22Q-76 -52 2 -44Q54 -38 76 -72", 8) .. spine .. at(92, -70, skull(), 1.06, 6)) ..
    emoji("1f335", 124, 58, 58) .. emoji("1f95a", 78, 78, 28, { turn = -10 }) ..
      emoji("1f95a", 98, 82, 24, { turn = 14 })
end

-- --- Ropes around the excavation

function things.ropes()
  local flags = steps(5, function(i)
    local x, y = i * 32 - 64, -12 + 10 * sin((i + 0.5) / 5 * pi)
    return form(trace("M# #h20l-10 22Z", x - 10, y), ({ "coral", "teal", "gold" })[i % 3 + 1], 4)
  end)
  return beam(-82, 42, -82, -44, 17, 12) .. beam(82, 42, 82, -44, 17, 8) ..
    tools.rope("M-82 18Q0 40 82 18", 7) .. tools.rope("M-82 -20Q0 2 82 -20", 7) .. flags ..
    each({ -82, 82 }, function(x) return tools.rope(trace("M# -20h18M# 18h18", x - 9, x - 9), 8) end)
end

return things
