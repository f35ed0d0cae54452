-- The cottage: a long side with two windows, and in front of it the gable with the door. Origin: centre of the front's
-- lower edge.
local colors = require "pictures/garden/colors"
local house = require "pictures/garden/house"
local walls = require "pictures/cottage/walls"

local new = house.with(house.new, { doorLines = "#1F7DB5", ridge = "#F98A63", ridgeLight = "#FFC7A8",
  bricks = "#E0A987" })
local old = house.with(house.old, { doorLines = "#4E6263", ridge = "#A18D7E", ridgeLight = "#C7B8AA",
  bricks = "#7B6E61", fallen = "#5B4B41" })

local function chimney(look)
  return solid("M-138 -372H-92V-250H-138Z", look.chimney, { depth = 8 }) ..
    solid("M-146 -384H-84V-366H-146Z", look.trim, { depth = 5 }) ..
    steps(6, function(i)
      return area(-130 + i % 2 * 17, -356 + i * 15, 13, 8, 3, look.bricks, { opacity = 0.7 })
    end)
end

-- A wall with the shadow of the eaves
local function wall(path, look, eaves)
  return solid(path, look.wall, { depth = 12, dark = look.dark }) .. cut(path, eaves)
end

local function longSide(look)
  local roof = "M-222 -136Q-216 -150 -206 -166L-160 -290Q-154 -306 -136 -306Q-40 -296 70 -308L110 -136" ..
    "Q-60 -126 -222 -136Z"
  local ridge = "M-154 -305Q-40 -297 74 -309"
  return wall("M-186 0V-164H60V0Z", look, blur(7, area(-200, -176, 270, 42, 0, "#7A4A22"), 0.5)) ..
    walls.footing(-172, -7, 9, look, 0) ..
    walls.window(-128, -50, 48, 62, look) .. walls.window(-34, -50, 48, 62, look) ..
    behind(roof, look.roofEdge, -1, 9) .. house.tiles(roof, -222, -312, 112, -140, look, 3) ..
    rounding(roof, { depth = 16, dark = 0.45, bright = 0.5, shade = look.roofShade }) ..
    line(ridge, look.roofEdge, 17, { opacity = 0.6, more = 'transform="translate(-1 4)"' }) ..
    line(ridge, look.ridge, 15) .. line(ridge, look.ridgeLight, 5, { more = 'transform="translate(1 -3)"' })
end

local function door(look)
  local drawn = solid("M60 4V-86Q62 -126 102 -128Q142 -126 144 -86V4Z", look.trim, { depth = 5 }) ..
    solid("M70 4V-84Q72 -115 102 -117Q132 -115 134 -84V4Z", look.door, { depth = 8, shade = "#123F5C" }) ..
    line("M91 -110V2M113 -110V2", look.doorLines, 2.5, { opacity = 0.55 })
  if look.isOld then return drawn .. house.board(102, -72, 108, 14, 18) .. house.board(102, -34, 108, -11, 18) end
  return drawn .. disc(102, -82, 13, "#FFFFFF") .. disc(102, -82, 9.5, "#FFF3B0 #FFD65C") ..
    line("M102 -91V-73M93 -82H111", "#FFFFFF", 3) .. ball(124, -46, 5, 5, colors.brass)
end

local function gable(look)
  local front = "M18 4V-176L102 -300L186 -176V4Z"
  local slopes = "M102 -346Q112 -346 119 -334L232 -150Q238 -138 226 -132L210 -126Q200 -124 194 -134L102 -284" ..
    "L10 -134Q4 -124 -6 -126L-22 -132Q-34 -138 -28 -150L85 -334Q92 -346 102 -346Z"
  return blur(9, behind(front, "#7A2A1C", -13, 8), 0.4) ..
    wall(front, look, blur(6, line("M-6 -146L102 -310L210 -146", "#7A4A22", 40), 0.45)) ..
    walls.footing(32, -4, 6, look, 1) ..
    disc(102, -200, 25, look.trim) .. disc(102, -200, 18, look.pane) ..
    line("M102 -217V-183M85 -200H119", look.bars, 4.5) .. door(look) ..
    behind(slopes, look.roofEdge, -1, 8) .. solid(slopes, look.roof, { depth = 11, shade = look.roofShade }) ..
    line("M102 -290L194 -141M102 -290L10 -141", look.bargeboard, 8)
end

-- Holes in the roof, and plants that cover everything
local function decay()
  return house.hole(-120, -200, 30, 20, 3) .. house.hole(-20, -246, 22, 15, 7) .. house.hole(-168, -160, 15, 10, 2) ..
    leaves({ { -192, -40, 22, 44 }, { -200, -108, 13, 30 }, { 200, -16, 18, 22 } }, "old", 8, 12) ..
    weeds(-80, 12, 0.9, 4) .. weeds(20, 14, 0.8, 9) .. weeds(160, 14, 0.9, 6) .. weeds(-150, 14, 0.8, 12)
end

local function lantern()
  return line("M160 -112H172V-100", "#7A4A3A", 4) ..
    solid("M164 -98H180L177 -76H167Z", "#FFF9DC #FFE07A #F7B52E", { depth = 3 }) ..
    solid("M160 -98Q172 -110 184 -98Z", "#8C5A48 #5E3A2E", { depth = 2 }) .. spot(172, -86, 30, 30, "#FFF3B0", 0.55)
end

-- Roses: first up the left corner, the last six on the bush at the right corner
local function roses()
  local chance = dice(21)
  return each(26, function(i)
    local x, y = -204 + chance(-20, 22), -148 + i * 5.5
    if i > 20 then x, y = 204 + chance(-24, 24), -14 + chance(-20, 16) end
    return ball(x, y, 6, 6, i % 3 == 0 and "#FFFFFF #FFE3EC #F5B5CC" or "#FFD3E2 #FF7FA9 #D94F82")
  end)
end

local function garnish()
  return emoji("1fab4", 34, -18, 50) .. emoji("1fab4", 172, -16, 46) .. lantern() ..
    solid("M48 2H156Q164 2 164 10V18H40V10Q40 2 48 2Z", "#FFF6E4 #E9D7BC #C9B08C", { depth = 5 }) ..
    leaves({ { -196, -40, 25, 46 }, { -204, -112, 18, 38 }, { -176, -16, 34, 20 } }, "green", 8, 12) ..
    leaves({ { 204, -14, 30, 26 }, { -60, 2, 60, 13 } }, "green", 9, 11) .. roses()
end

local cottage = {}

local function building(look) return chimney(look) .. longSide(look) .. gable(look) end

function cottage.old() return building(old) .. decay() end
function cottage.new() return building(new) .. garnish() end

-- Smoke above the chimney of the restored cottage: puffs that grow and fade
function cottage.smoke()
  return blur(3.5, each({ { -110, -400, 11 }, { -102, -420, 15 }, { -88, -440, 17 }, { -70, -462, 21 },
    { -46, -478, 20 }, { -30, -504, 26 }, { 2, -520, 24 } }, function(puff, i)
    return disc(puff[1], puff[2], puff[3], "#FFFFFF", { opacity = 0.95 - 0.11 * i })
  end))
end

return cottage
