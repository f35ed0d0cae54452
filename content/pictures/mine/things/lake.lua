-- Large objects at the Crystal Lake
local gems, rock = require "pictures/mine/gems", require "pictures/mine/rock"
local skins, tools = require "pictures/mine/skins", require "pictures/mine/tools"
local form, rivet = tools.form, tools.rivet

local things = {}

-- --- Large crystals on a rock

function things.crystals()
  return tools.shadow(180) .. gems.light(0, -20, 110, 100, "violet", 0.45) ..
    gems.group({ { -52, 48, 38, 92, -26, "teal" }, { 54, 48, 38, 96, 25, "blue" }, { -24, 50, 46, 138, -9 },
      { 27, 50, 44, 116, 11, "pink" } }, "violet") ..
    rock.heap({ { -62, 64, 30, 22 }, { 64, 64, 30, 22 }, { -22, 68, 32, 22 }, { 24, 70, 34, 20 } }, skins[2], 31) ..
    gems.group({ { -44, 62, 22, 46, -18, "blue" }, { 4, 66, 28, 62, 2, "teal" }, { 46, 64, 20, 40, 20 } }, "violet")
end

-- --- A pump with a wheel and a barrel that fills

local function drops()
  return line("M-46 -12V34", "#FFFFFF", 13, { opacity = 0.9 }) .. line("M-46 -10V34", "#7FE0F4", 8) ..
    line("M-48 -8V30", "#FFFFFF", 2.6) .. disc(-62, 22, 4, "#BDF3FF") .. disc(-30, 16, 3.2, "#BDF3FF") ..
    disc(-66, 6, 2.6, "#FFFFFF")
end

local function bucket()
  return oval(-46, 40, 74, 20, "#7A4522") .. oval(-46, 40, 62, 14, "#BDF3FF #4FC3E6") ..
    form("M-84 40Q-46 54 -8 40L-14 80Q-46 92 -78 80Z", "wood", 8, { inside =
      line("M-62 46L-60 88M-46 48V90M-30 46L-32 88", "#7A4522", 2.4, { opacity = 0.5 }) ..
      line("M-84 58Q-46 72 -8 58", "#FFCB4F", 7) .. line("M-84 56Q-46 70 -8 56", "#FFF0C8", 2) })
end

function things.pump()
  return tools.shadow(182) .. form("M2 86Q0 66 14 64H68Q82 66 80 86Z", "iron", 6) ..
    form("M20 66V-40Q20 -58 41 -58Q62 -58 62 -40V66Z", "teal", 13, { way = { 1, 0, 0, 0 } }) ..
    tools.plate(14, 46, 54, 14, "gold", 5) .. tools.plate(14, -34, 54, 13, "gold", 5) ..
    form("M22 -22Q-20 -30 -32 -20Q-38 -14 -36 -8H-56Q-62 -40 -34 -44Q0 -46 22 -40Z", "teal", 7) ..
    drops() .. bucket() .. form("M34 -58Q34 -74 41 -74Q48 -74 48 -58Z", "gold", 4) ..
    line("M40 -72Q70 -92 90 -46L92 -20", "#5E1A1E", 15) .. line("M40 -74Q70 -94 90 -48L92 -22", "#EE6A45", 11) ..
    line("M44 -78Q70 -94 87 -54", "#FFC3A3", 3) .. ball(92, -14, 10, 12, "#FFF0C8 #FFCB4F #D98A1E") ..
    disc(41, 8, 15, "#0E5C62") .. disc(41, 7, 13, "#FFFFFF #DCF5F0") .. line("M41 7L48 -1", "#E5492A", 3) ..
    disc(41, 7, 2.6, "#56618A") .. rivet(28, 52, 3.6) .. rivet(54, 52, 3.6)
end

-- --- A boat with a lantern

local function hull()
  local path = "M-142 4Q-120 22 -96 24H84Q118 20 146 -16Q144 40 100 66H-92Q-130 56 -142 4Z"
  return form(path, "coral", 16, { inside = line("M-150 36H150M-150 50H150", "#8E2A1C", 3, { opacity = 0.4 }) ..
    line("M-140 10Q-120 28 -96 30H84Q118 26 144 -8", "#FFF6E0", 9) }) ..
    line("M-142 4Q-120 22 -96 24H84Q118 20 146 -16", "#7A3F0C", 12) ..
    line("M-142 2Q-120 20 -96 22H84Q118 18 146 -18", "#FFCB4F", 8)
end

function things.boat()
  return tools.shadow(280) .. form("M-120 8Q0 -10 120 6L100 30H-100Z", "wood", 6, { dark = 0.7 }) ..
    tools.beam(-30, 24, -30, -92, 11, 4) .. solid("M-22 -88Q64 -76 92 -6Q30 -18 -22 -4Z", "#FFFFFF #E6FBF8 #A6DDE2",
      { depth = 11, shade = "#23678A", inside = line("M-22 -44Q40 -42 84 -20", "#35BFAE", 15) }) ..
    solid("M-38 -78Q-92 -58 -100 0Q-66 -12 -38 -6Z", "#FFFFFF #E6FBF8 #A6DDE2", { depth = 9, shade = "#23678A" }) ..
    form("M-30 -92V-108L-2 -99Z", "coral", 3) .. tools.lamp(112, -30, 0.72, 0, 0.45) .. hull() ..
    line("M-70 58L28 8", "#4A2410", 10) .. line("M-70 56L28 6", "#E9B070", 6) ..
    form("M-98 76Q-108 66 -92 56L-70 48L-60 62L-80 76Q-92 84 -98 76Z", "wood", 4) ..
    each({ 20, 62 }, function(x) return disc(x, 46, 9, "#FFF0C8 #D98A1E") .. disc(x, 46, 5.5, "#BFF6FF #3B95CE") end)
end

-- --- A grating in front of a drain

function things.grating()
  return area(-84, -36, 168, 74, 12, "#0E2748 #1C4A74") ..
    spot(10, 30, 80, 26, "#6CEBD6", 0.5) .. line("M-60 30Q-40 24 -20 30T20 30T60 30", "#BDF3FF", 4,
      { opacity = 0.8 }) .. steps(6, function(i) return tools.plate(i * 27 - 73, -38, 11, 78, "iron", 5) end) ..
    tools.plate(-96, -48, 192, 18, "teal", 7) .. tools.plate(-96, 28, 192, 18, "teal", 7) ..
    each({ -84, 84 }, function(x) return rivet(x, -39, 4.6) .. rivet(x, 37, 4.6) end) ..
    tools.plate(-22, -20, 44, 38, "gold", 9) .. disc(0, -4, 6, "#7A3F0C") .. line("M0 -3V9", "#7A3F0C", 5)
end

return things
