-- The castle: a keep among towers, with the gatehouse in front. Origin: centre of the gate's threshold.
local colors = require "pictures/garden/colors"
local house = require "pictures/garden/house"
local tower = require "pictures/castle/tower"

-- --- Walls

-- The keep with its steep roof, behind the wall
local function keep(look)
  local wall = "M-130 0V-262H130V0Z"
  return solid(wall, look.stone, { depth = 14, shade = look.shade }) ..
    cut(wall, blur(6, area(-140, -264, 280, 30, 0, look.eaves), 0.5)) ..
    each({ -104, -74, 74, 104 }, function(x) return tower.window(x, -198, 15, 32, look) end) ..
    tower.tiles(0.7, "M-209 -369L-149 -494H149L209 -369Q0 -351 -209 -369Z", -214, -500, 214, -350, look, 5, 20) ..
    line("M-104 -347H104", look.ridge, 6)
end

local function wall(look)
  return solid("M-190 4V-166H190V4Z", look.stone, { depth = 16, shade = look.shade, dark = 0.34 }) ..
    tower.stones({ { -148, -44, 22 }, { -98, -132, 20 }, { 92, -30, 22 }, { 138, -128, 20 }, { -126, -18 },
      { 118, -52 } }, look) .. tower.battlement(-186, 186, -170, 13, look) ..
    tower.window(-134, -74, 21, 46, look) .. tower.window(134, -74, 21, 46, look)
end

local function gatehouse(look)
  local front, roof = "M-64 6V-198L0 -262L64 -198V6Z", "M0 -300L88 -196L74 -180L0 -262L-74 -180L-88 -196Z"
  return blur(8, behind(front, look.eaves, -12, 6), 0.4) ..
    solid(front, look.stone, { depth = 13, shade = look.shade }) ..
    cut(front, blur(5, line("M-80 -176L0 -262L80 -176", look.eaves, 26), 0.4)) ..
    behind(roof, look.roofEdge, -1, 7) ..
    solid(roof, table.concat(look.tiles, " "), { depth = 8, shade = look.roofShade }) ..
    disc(0, -190, 25, look.trim) .. disc(0, -190, 19, look.pane) ..
    steps(4, function(i) return at(0, -190, line("M0 -18V18", look.bars, 2.6), 1, i * 45) end) ..
    disc(0, -190, 5, look.trim)
end

local function gate(look)
  local frame = solid("M-45 6V-84Q-43 -138 0 -142Q43 -138 45 -84V6Z", look.trim, { depth = 6, shade = look.shade })
  local function wings(wood, gaps)
    return solid("M-34 6V-82Q-32 -126 0 -130Q32 -126 34 -82V6Z", wood, { depth = 8, shade = "#3A1B12" }) ..
      line("M-17 -122V4M0 -129V4M17 -122V4", gaps, 2.4, { opacity = 0.6 })
  end
  if look.isOld then
    return frame .. wings("#8F8068 #75664F #5B4E3B", "#4B4032") .. house.board(0, -86, 96, 12, 16) ..
      house.board(0, -44, 96, -10, 16)
  end
  return frame .. wings(colors.wood, "#8C4F22") ..
    line("M-33 -92H-6M33 -92H6M-33 -30H-6M33 -30H6", "#FFCF4E", 4.5) ..
    ball(-7, -58, 4.5, 4.5, colors.brass) .. ball(7, -58, 4.5, 4.5, colors.brass)
end

-- --- Restored: banners, roses, steps

local function banner(x)
  return at(x, -150, line("M-17 0H17", "#DB9A24", 5) ..
    solid("M-14 2H14V70L0 58L-14 70Z", "#FF8FA8 #EC4F78 #B92C5C", { depth = 5, shade = "#6A1238" }) ..
    line("M-10 4V60M10 4V60", "#FFD65C", 2) .. emoji("1f451", 0, 28, 19))
end

local function roses()
  local chance = dice(21)
  local bushes = { { -214, -30, 34, 40 }, { -190, -8, 44, 18 }, { 212, -24, 36, 34 }, { 180, -6, 44, 16 },
    { -88, 0, 26, 15 }, { 88, 0, 26, 15 }, { -226, -92, 15, 40 } }
  return leaves(bushes, "green", 8, 11) .. steps(46, function(i)
    local x, y, rx, ry = table.unpack(bushes[i % #bushes + 1])
    return rose(x + chance(-0.8, 0.8) * rx, y + chance(-0.85, 0.5) * ry, chance(4.5, 6.5), i % 3 == 0)
  end)
end

local function new()
  local look, coral = tower.new, "#FFB07A #F0583E"
  return tower.draw(0, 90, 408, 140, look, 3, coral) .. tower.window(0, -356, 21, 38, look) ..
    tower.draw(-128, 58, 336, 112, look, 4, "#FFE38A #FFB52E") .. tower.window(-134, -284, 14, 30, look) ..
    tower.draw(130, 62, 366, 118, look, 5) .. tower.window(136, -306, 15, 32, look) .. keep(look) .. wall(look) ..
    tower.draw(-198, 82, 214, 122, look, 6) .. tower.draw(200, 82, 214, 122, look, 7, coral) ..
    each({ -198, 200 }, function(x)
      return tower.window(x, -146, 19, 40, look) .. tower.window(x, -58, 19, 40, look)
    end) .. banner(-97) .. banner(97) .. gatehouse(look) .. gate(look) ..
    solid("M-58 2H58Q64 2 64 8V12H76Q80 12 80 17V24H-80V17Q-80 12 -76 12H-64V8Q-64 2 -58 2Z",
      "#FFFFFF #F9E4C2 #CFA57C", { depth = 5 }) .. roses()
end

-- --- Old: three towers are broken, the roof of one lies in front of the wall

local function fallenRoof(look)
  return at(-112, -14, shadow(-4, 16, 74, 14, 0.6, 0.3) .. at(0, 0, tower.roof(76, 110, look, 9), 1, -74)) ..
    each({ { -54, 0, 15 }, { -160, 4, 18 }, { 146, 2, 17 }, { 168, 8, 11 } }, function(one)
      return solid(pebble(one[1], one[2], one[3], one[3] * 0.6, 0.2, one[3]), look.stone, { depth = 5 })
    end)
end

local function hole(x, y, rx, ry, seed)
  local path = pebble(x, y, rx, ry, 0.3, seed, 8)
  return flat(path, "#2E2A30") .. cut(path, line(trace("M# # # #", x - 40, y - 6, x + 40, y + 4), "#7C6C58", 5))
end

local function old()
  local look = tower.old
  return tower.draw(0, 84, 392, nil, look) .. tower.draw(-128, 52, 318, nil, look) ..
    tower.draw(130, 56, 370, 100, look, 5) .. tower.window(136, -306, 14, 28, look) ..
    keep(look) .. hole(-50, -300, 30, 20, 3) .. hole(66, -286, 22, 14, 7) .. wall(look) ..
    tower.draw(-198, 76, 196, nil, look) .. tower.draw(200, 74, 217, 104, look, 7) .. hole(196, -240, 16, 14, 5) ..
    tower.window(-198, -58, 19, 40, look) .. tower.window(200, -58, 19, 40, look) ..
    tower.window(200, -146, 19, 40, look) .. gatehouse(look) .. gate(look) .. fallenRoof(look) ..
    line("M112 -158L100 -132L111 -114L99 -92M-168 -160L-156 -136L-164 -118", "#5E5446", 3.5) ..
    leaves({ { -214, -34, 22, 40 }, { -220, -104, 12, 34 }, { 214, -20, 24, 26 }, { 70, -8, 24, 16 } }, "old", 8,
      11) .. each({ -186, -80, -34, 44, 120, 190 }, function(x, i) return weeds(x, 12, 0.75, i + 3) end)
end

return { old = old, new = new }
