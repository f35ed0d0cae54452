-- Large objects in the Lamp Mine. Objects are drawn around (0, 0) and stand at y 88; a cell is 100 wide.
local gems, rock = require "pictures/mine/gems", require "pictures/mine/rock"
local skins, tools = require "pictures/mine/skins", require "pictures/mine/tools"
local form, rivet, wheel = tools.form, tools.rivet, tools.wheel

local things = {}

local function rails(half) return line(trace("M# 90H#", -half, half), "#4A3A5E", 8) ..
    line(trace("M# 87H#", -half, half), "#C9C3E0", 4) end

-- --- A cart full of gems

local function load()
  return spot(0, -40, 100, 66, "#FFE9A0", 0.45) ..
    solid("M-74 -8Q-66 -44 -34 -52Q-4 -80 30 -58Q64 -52 74 -8Z", "#8A7BAF #6B5F96 #4A4078",
      { depth = 10, shade = "#2A2150" }) ..
    gems.group{ { -46, -20, 26, 52, -24, "violet" }, { 46, -20, 26, 54, 24, "teal" }, { -18, -26, 30, 66, -8, "blue" },
      { 18, -28, 30, 62, 9, "pink" } } .. emoji("1f48e", 1, -34, 56) ..
    gems.group{ { -58, -8, 20, 28, -30, "gold" }, { 60, -8, 20, 30, 28, "gold" } } ..
    emoji("1fa99", -32, -20, 34, { turn = -12 }) .. emoji("1fa99", 32, -18, 34, { turn = 14 })
end

function things.cart()
  local tub = "M-88 -14H88Q92 -14 91 -8L72 58Q70 66 60 66H-60Q-70 66 -72 58L-91 -8Q-92 -14 -88 -14Z"
  return tools.shadow(182) .. rails(98) .. load() ..
    form(tub, "coral", 14, { way = { 0.9, 0, 0.1, 1 } }) ..
    cut(tub, line("M-44 -14L-36 66M44 -14L36 66M0 -14V66", "#8E2A1C", 3, { opacity = 0.45 }) ..
      line("M-41 -14L-33 66M47 -14L39 66M3 -14V66", "#FFC3A3", 2.2, { opacity = 0.5 })) ..
    tools.plate(-100, -22, 200, 20, "gold", 6) .. steps(7, function(i) return rivet(i * 29 - 87, -12, 4.4) end) ..
    form("M-78 48H78L74 62H-74Z", "gold", 4) .. wheel(-46, 74, 21) .. wheel(46, 74, 21)
end

-- --- A stone with a glowing core

function things.geode()
  local heart = "M-58 -8Q-40 -46 -6 -44Q26 -54 50 -26Q70 -2 56 26Q40 54 4 50Q-34 58 -54 30Q-66 10 -58 -8Z"
  return tools.shadow(184) .. rock.boulder(0, 6, 84, 72, skins[1], 14, 9) .. spot(0, 6, 96, 84, "#D79BFF", 0.35) ..
    line(heart, "#F6E3FF", 13) .. line(heart, "#B99AE0", 6) .. flat(heart, "#7A35C8 #4E1F98 #34126E") ..
    cut(heart, spot(0, 14, 66, 50, "#FF9CF0", 0.7) .. spot(4, 26, 40, 30, "#FFE6FF", 0.6)) ..
    gems.group({ { -46, 22, 18, 36, -42 }, { -34, 40, 20, 46, -22 }, { 44, 22, 18, 36, 42 },
      { 34, 40, 20, 48, 20, "pink" }, { -14, 50, 24, 66, -8 }, { 14, 50, 24, 60, 8 }, { -24, 50, 16, 34, -14 },
      { 26, 50, 16, 32, 14, "pink" }, { 0, 54, 18, 40, 0 } }, "violet") ..
    line("M-36 -22Q-20 -36 0 -34", "#FFFFFF", 4, { opacity = 0.35 })
end

-- --- The old engine

local function boiler()
  return form("M72 -42V-92H98V-42Z", "iron", 8) .. tools.plate(50, -96, 70, 12, "gold", 6) ..
    form("M-40 -44H112Q140 -44 140 -4Q140 34 112 34H-40Z", "blue", 17, { bright = 0.34, way = { 0.5, 0, 0.45, 1 } }) ..
    each({ -14, 34, 82 }, function(x)
      return form(trace("M# -46h13v82h-13Z", x), "gold", 4, { way = { 0.5, 0, 0.45, 1 } })
    end) .. form("M0 -44Q0 -70 22 -70Q44 -70 44 -44Z", "gold", 7)
end

local function cab()
  return form("M-128 44V-70H-36V44Z", "coral", 13, { bright = 0.34 }) ..
    area(-112, -54, 58, 46, 12, "#FFF0C8 #E8A93A") ..
    area(-106, -48, 46, 34, 8, "#FFF6C8 #FFD06A") .. spot(-84, -32, 40, 34, "#FFFBE0", 0.7) ..
    form("M-142 -68Q-142 -84 -128 -86Q-82 -96 -36 -86Q-22 -84 -22 -68Z", "blue", 8)
end

function things.engine()
  return tools.shadow(286) .. rails(148) .. boiler() .. cab() .. spot(142, -30, 22, 34, "#FFE08A", 0.9) ..
    tools.plate(128, -46, 24, 30, "gold", 6) .. ball(147, -31, 8, 12, "#FFFFFF #FFF3B0 #FFC94F") ..
    solid("M-136 34H132Q140 34 140 42V56H-136Z", "#8E2A1C #6E1F1A #4A1518", { depth = 6 }) ..
    form("M118 56H140L156 84H112Z", "coral", 6) ..
    each({ { -98, 62, 29 }, { -30, 62, 29 }, { 38, 70, 21 }, { 88, 70, 21 } }, function(one)
      return wheel(one[1], one[2], one[3])
    end) .. line("M-98 66H-30", "#C9C3E0", 8) .. line("M-98 64H-30", "#FFFFFF", 3) .. disc(-98, 65, 5, "#F0A02A") ..
    disc(-30, 65, 5, "#F0A02A")
end

-- --- Planks across a passage

function things.planks()
  local beam = tools.beam
  return beam(-78, 44, -78, -46, 20, 12) .. beam(78, 44, 78, -46, 20, 168) ..
    beam(-94, -20, 94, -26, 23, 3) .. beam(-94, 26, 94, 16, 23, 4) .. beam(-84, 30, 84, -32, 21, 5) ..
    each({ { -78, -20 }, { 78, -26 }, { -78, 26 }, { 78, 16 } }, function(one) return rivet(one[1], one[2], 5) end)
end

return things
