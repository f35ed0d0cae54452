-- The scenery that hangs at the top of the screen in front of a place, 1152 x 300; the board scrolls below it. The top
-- bar and the sign cover its centre, so all details are left of x 100 and right of x 668.
local gems, rock = require "pictures/mine/gems", require "pictures/mine/rock"
local skins, tools = require "pictures/mine/skins", require "pictures/mine/tools"
local temple = require "pictures/mine/things/temple"
local beam, form = tools.beam, tools.form

local gates = {}

-- Draws both sides: 1 is the right one.
local function both(draw) return draw(-1) .. draw(1) end
local function place(side, away) return 384 + side * (384 - away) end

-- Beams that support the ceiling
function gates.lamps()
  return both(function(side)
    local x = place(side, 18)
    return blur(6, area(x - 22, 110, 36, 190, 8, "#140C2E"), 0.6) .. beam(x, 296, x, 96, 32, 5 + side) ..
      beam(x, 196, x - side * 72, 112, 19, 8 + side)
  end) .. blur(7, area(-220, 112, 1208, 30, 8, "#140C2E"), 0.6) .. beam(-230, 100, 30, 106, 36, 6) ..
    beam(738, 106, 1000, 100, 36, 7) .. beam(6, 106, 400, 100, 36, 3) .. beam(372, 100, 762, 106, 36, 4) ..
    each({ 18, 372, 396, 750 }, function(x) return tools.rivet(x, 102, 5) end) ..
    both(function(side) return tools.lamp(place(side, 66), 182, 0.95, 74) end)
end

-- A rock ceiling with hanging crystals
function gates.lake()
  local colors, chance = skins[2], dice(5)
  local hanging = steps(34, function(i)
    return gems.crystal(i * 34 - 176 + chance(-8, 8), 96, chance(16, 26), chance(36, 74),
      ({ "teal", "blue", "violet" })[i % 3 + 1],
      180 + chance(-8, 8))
  end)
  return blur(8, area(-220, 84, 1208, 50, 8, colors.shade), 0.6) .. hanging ..
    both(function(side)
      local x = place(side, 44)
      return gems.light(x, 170, 120, 130, side < 0 and "teal" or "violet", 0.6) ..
        gems.group({ { x - 30, 92, 34, 120, 174 },
        { x + 30, 92, 32, 104, 187 }, { x, 90, 44, 176, 180 }, { x + 52, 92, 22, 62, 190 },
          { x - 52, 92, 22, 70, 170 } }, side < 0 and "teal" or "violet")
    end) .. steps(16, function(i)
      return rock.boulder(i * 76 - 186 + chance(-6, 6), 84 + chance(-6, 6), 44, 28, colors, i + 5)
    end)
end

-- A thick root with hanging vines and small lights
function gates.hollow()
  local root = "M-210 74Q-60 96 60 82Q220 64 384 86Q560 106 700 82Q850 66 980 84V118Q850 104 710 122Q560 142 384 122" ..
    "Q220 102 70 122Q-60 136 -210 112Z"
  local moss = {}
  for i = 0, 26 do moss[i + 1] = { -200 + i * 45, 80 + (i * 7) % 9, 30, 12 + (i * 5) % 7 } end
  return blur(8, behind(root, skins[3].shade, 0, 18), 0.6) .. both(function(side)
    return each({ { 18, 292 }, { 52, 210 }, { 88, 168 } }, function(one, i)
      local x, y = place(side, one[1]), one[2]
      return line(trace("M# 104Q# # # #", x, x + 12, y * 0.7, x, y), "#3E5A30", 8) ..
        line(trace("M# 104Q# # # #", x, x + 12, y * 0.7, x, y), "#86A85A", 3.4) ..
        leaves({ { x, y - 8, 20, 20 }, { x + 6, y - 60, 13, 10 } }, i % 2 == 0 and "green" or "deep", i + 3, 8)
    end) .. tools.lamp(place(side, 62), 244, 0.66, 112, 0.66)
  end) .. form(root, "wood", 13, { inside = line("M-200 96Q-20 112 120 98T440 108T760 104T980 100", "#6A3A1C", 4,
    { opacity = 0.5 }) }) .. leaves(moss, "green", 6, 10) .. each({ { 130, 70, 44 }, { 640, 72, 50 }, { 690, 78, 32 },
      { 20, 76, 40 } }, function(one) return emoji("1f344", one[1], one[2], one[3]) end)
end

-- The excavators' scaffold with striped cloth
function gates.bones()
  local cloth = steps(24, function(i)
    local x = i * 50 - 216
    return solid(trace("M# 104h50v34q-25 26 -50 0Z", x),
      i % 2 == 0 and "#FF9A76 #F2704A #C9492C" or "#FFFDF0 #FFEFC8 #E2BC84",
      { depth = 6, shade = "#7A2A1C" })
  end)
  return blur(8, area(-220, 120, 1208, 44, 8, "#4A2010"), 0.5) .. both(function(side)
    local x = place(side, 18)
    return blur(6, area(x - 22, 110, 36, 190, 8, "#4A2010"), 0.45) .. beam(x, 296, x, 96, 30, 5 + side) ..
      tools.rope(trace("M# 232h36M# 242h36", x - 18, x - 18), 9)
  end) .. cloth .. beam(-230, 94, 400, 98, 34, 3) .. beam(372, 98, 1000, 94, 34, 4) ..
    each({ 18, 750 }, function(x) return tools.rope(trace("M# 80l14 36M# 80l14 36", x - 14, x - 2), 8) end) ..
    tools.lamp(66, 212, 0.86, 92, 0.8) .. line("M702 130V196", "#7A4A22", 4) .. emoji("1faa3", 702, 218, 56)
end

-- The yard of a ship with its furled sail, and nets
function gates.cove()
  local folds = every(64, -200, 970, function(x)
    return line(trace("M# 88Q# 112 # 138", x, x + 12, x - 4), "#C9A574", 4, { opacity = 0.5 })
  end)
  local roll = "M-210 92Q384 80 980 92Q990 140 940 138Q660 152 384 142Q100 152 -170 138Q-220 140 -210 92Z"
  return blur(8, behind(roll, skins[5].shade, 0, 14), 0.6) .. both(function(side)
    local x = place(side, 46)
    local mesh = every(22, -130, 130, function(dx) return trace("M# 120l110 180M# 120l-110 180", x + dx, x + dx) end)
    local net = trace("M# 120H#Q# 230 # 288Q# 230 # 120Z", x - 56, x + 56, x + 40, x, x - 40, x - 56)
    return cut(net, line(mesh, "#1C2840", 6, { opacity = 0.4, more = 'transform="translate(-2 3)"' }) ..
      line(mesh, "#F0CF9A", 3)) .. line(net, "#C98A4C", 5) .. ball(x, 284, 13, 12, "#FF9A76 #EE6A45 #B53D24")
  end) .. solid(roll, "#FFFFFF #FFF3DA #D9BE98", { depth = 13, shade = "#7A5A4A", inside = folds }) ..
    form("M-220 78H990V102H-220Z", "wood", 8, { way = fromAbove }) .. every(128, -150, 960, function(x)
      return tools.rope(trace("M# 78Q# 110 # 144", x, x - 9, x), 8)
    end) .. emoji("1f6df", 44, 202, 78) .. tools.lamp(722, 212, 0.86, 74, 0.8)
end

-- A stone lintel with golden suns on columns
function gates.temple()
  local frieze = steps(15, function(i)
    local x = i * 80 - 176
    return flat(trace("M# 122l40 -26l40 26Z", x), "#FFD048 #E8931F") ..
      ball(x, 108, 9, 9, "#FFF6B8 #FFD048 #E8931F #A8560F")
  end)
  return blur(8, area(-220, 116, 1208, 40, 8, skins[6].shade), 0.6) .. both(function(side)
    return blur(6, area(place(side, 22) - 30, 120, 44, 180, 8, skins[6].shade), 0.5) ..
      temple.column(place(side, 20), 306, 40, 190)
  end) .. temple.block(-230, 72, 1228, 58, 6) .. area(-230, 92, 1228, 34, 0, "#C4503C #9E3440") .. frieze ..
    tools.plate(-230, 124, 1228, 12, "gold", 5) .. tools.plate(-230, 80, 1228, 12, "gold", 5) .. both(function(side)
      local x = place(side, 74)
      return line(trace("M# 134L# 196M# 134L# 196", x - 22, x - 20, x + 22, x + 20), "#E8931F", 3.4) ..
        tools.fire(x, 198, 0.62) .. solid(trace("M# 194h56q-4 24 -28 25q-24 -1 -28 -25Z", x - 28),
          "#FFF6B8 #FFD048 #E8931F #A8560F", { depth = 6, shade = "#7A2A0C" })
    end)
end

-- Darkens the area below the top bar, so that the rows of the board fade out there, also on tall screens.
return function(colors)
  return blur(16, area(-420, -300, 1608, 416, 0, mix(colors.shade, colors.foot, 0.5))) .. gates[colors.name]()
end
