-- The bakery: a shop with a chocolate roof, and a tower like a cupcake. Origin: centre of the shop's lower edge.
local house = require "pictures/garden/house"
local lawn = require "pictures/garden/lawn"
local ground = require "pictures/square/ground"
local sweets = require "pictures/square/sweets"
local shade = sweets.shade
local cos, sin, pi = math.cos, math.sin, math.pi

local bakery = {}

local paint = {
  new = { wall = "#FFF9EE #FFECDD #EFC4AE", trim = "#FFFFFF #FFE9EE #EFB3C6", edge = "#5E2F1A", shade = "#8A3A4E",
    chocolate = { "#A5663C", "#96582F", "#B27245" }, icing = "#FFFFFF #FFF1F5 #F6C9D8", drip = "#C76A94",
    cup = { "#FF9DBB #F57FA6 #D4517F", "#FFD3E0 #FFB4CA #E383A4" }, cream = "#FFFFFF #FFE6EE #F5A9C3", fold = "#C04A7E",
    cloth = { "#FFB0C8 #F57FA6 #D4517F", "#FFFFFF #FFF6EC #F0D3C2" }, door = "#9CEBE0 #4FC9C4 #2596A0",
    glass = "#FFF9DC #FFE7A0 #FFCF70", bars = "#FFFFFF" },
  old = { wall = "#D9CDBC #C0B09C #9A8874", trim = "#CDBFB0 #B3A294 #8F7D70", edge = "#4F4238", shade = "#3E3226",
    chocolate = { "#8C7A6C", "#7D6C5F", "#978678" }, icing = "#D9D0C4 #C6BAAC #A39484", drip = "#3E3226",
    cup = { "#B89A9C #A08286 #7F666C", "#C6B0AE #AE9896 #8C7674" }, cream = "#D9CFC6 #C2B3AA #9C8A84", fold = "#4F4238",
    cloth = { "#B89A9C #967C80", "#D3C8BA #AFA292" }, door = "#93A6A2 #758A88 #586D6E",
    glass = "#5C6B70 #46545A #38444A", bars = "#A99C82" },
}

-- A roof like a bar of chocolate
local function chocolate(look)
  local form = "M-244 -170L-190 -306Q-184 -318 -170 -318H70L122 -170Q-60 -160 -244 -170Z"
  local chance, pieces = dice(3), {}
  for y = -320, -176, 27 do
    for x = -246, 122, 38 do
      local color = look.chocolate[math.floor(chance(1, 3.99))]
      pieces[#pieces + 1] = area(x, y, 36, 25, 5, look.edge) .. area(x + 1, y, 35, 22, 5, color) ..
        area(x + 6, y + 4, 25, 12, 4, mix(color, "#FFE0C0", 0.16)) ..
        area(x + 4, y + 2, 29, 2.5, 1, "#FFE9D2", { opacity = 0.5 })
    end
  end
  return at(-1, 9, flat(form, look.edge)) .. cut(form, table.concat(pieces)) ..
    rounding(form, { depth = 16, shade = "#3A1A10", dark = 0.5, bright = 0.4 })
end

-- The shop window with today's cakes
local function display(look, isOld)
  local frame = "M-196 -18V-104Q-196 -128 -172 -128H-34Q-10 -128 -10 -104V-18Z"
  local glass = "M-186 -26V-102Q-186 -118 -170 -118H-36Q-20 -118 -20 -102V-26Z"
  local goods = { { "1f382", -150, -48, 52 }, { "1f370", -104, -46, 42 }, { "1f9c1", -58, -47, 46 },
    { "1f369", -162, -88, 30 }, { "1f950", -128, -88, 32 }, { "1f36a", -94, -88, 28 }, { "1f967", -60, -88, 30 } }
  local inside = area(-186, -70, 166, 5, 2, "#E0A063") ..
    each(goods, function(one) return emoji(table.unpack(one)) end) ..
    flat("M-60 -20L-30 -130H-4L-34 -20Z", "#FFFFFF", 'opacity="0.3"')
  return solid(frame, look.trim, { depth = 6, shade = look.shade }) .. flat(glass, look.glass) ..
    cut(glass, isOld and house.board(-104, -84, 176, 7, 16) .. house.board(-104, -54, 176, -9, 16) or inside) ..
    solid("M-204 -22H-2V-8H-204Z", look.trim, { depth = 4, shade = look.shade })
end

local function door(look, isOld)
  return solid("M16 4V-84Q18 -122 54 -124Q90 -122 92 -84V4Z", look.trim, { depth = 5, shade = look.shade }) ..
    solid("M25 4V-82Q27 -112 54 -114Q81 -112 83 -82V4Z", look.door, { depth = 8, shade = "#145660" }) ..
    (isOld and house.board(54, -74, 92, 14, 16) .. house.board(54, -34, 92, -11, 16) or
      at(54, -72, flat(sweets.heart, "#FFFBE2 #FFE07A"), 0.6) .. ball(74, -38, 5, 5, "#FFF3B0 #FFC93C #C98A1E"))
end

local function awning(look, isOld)
  local stripe = 32
  return blur(5, area(-160, 40, 320, 26, 8, "#5A1A2C"), 0.4) .. each(10, function(i)
    local x1, x2 = stripe * (i - 6), stripe * (i - 5)
    if isOld and i % 4 == 0 then return end
    return flat(trace("M# 0 # 0 # 40A16 16 0 0 1 # 40Z", x1 * 0.93, x2 * 0.93, x2, x1), look.cloth[2 - i % 2], "",
      fromAbove)
  end) .. area(-150, -5, 300, 9, 4, look.trim)
end

-- A tower: a paper cup, rings of cream on it, and a cherry
local function paperCup(look)
  local form = "M-62 0L-82 -196A82 14 0 0 0 82 -196L62 0A62 10 0 0 1 -62 0Z"
  local fields = each(11, function(i)
    local a, b = pi * (i - 1) / 11, pi * i / 11
    return flat(trace("M# # # # # # # #Z", -62 * cos(a), 10 * sin(a), -82 * cos(a), -196 + 14 * sin(a), -82 * cos(b),
      -196 + 14 * sin(b), -62 * cos(b), 10 * sin(b)), look.cup[i % 2 + 1], "", fromAbove)
  end)
  return fields .. rounding(form, { depth = 18, shade = look.shade, dark = 0.45 }) ..
    solid("M-26 -70V-112A26 26 0 0 1 26 -112V-70Z", look.trim, { depth = 5, shade = look.shade }) ..
    flat("M-18 -76V-112A18 18 0 0 1 18 -112V-76Z", look.glass) .. line("M0 -128V-76M-18 -102H18", look.bars, 4)
end

local function cream(look, isOld)
  local tiers = { { 0, -212, 104, 40, -3 }, { 2, -258, 84, 36, 4 }, { -2, -300, 62, 31, -5 }, { 3, -336, 40, 25, 6 },
    { 2, -362, 21, 17, 0 } }
  return each(tiers, function(one)
    local x, y, rx, ry, turn = table.unpack(one)
    return at(x, y, oval(0, ry * 0.3, rx * (isOld and 1.72 or 2), ry * 2, look.fold, { opacity = 0.35 }) ..
      solid(pebble(0, 0, rx, ry, 0.03, 4, 10), look.cream, { depth = 14, shade = look.fold }), 1, turn)
  end)
end

local function tower(look, isOld)
  local topping = sweets.sprinkles({ { 0, -216, 88, 26 }, { 2, -262, 70, 22 }, { 0, -304, 50, 18 } }, 6, 40, 1.1) ..
    line("M6 -384Q10 -410 26 -420", "#5E7F2E", 5) .. ball(3, -384, 21, 20, "#FF9A8C #F23F4A #A8122C") ..
    ball(10, -392, 6, 4, "#FFFFFF", 0.8)
  return paperCup(look) .. cream(look, isOld) .. (isOld and house.board(0, -92, 70, -12, 16) or topping)
end

local function shop(isOld)
  local look = isOld and paint.old or paint.new
  local sugared = { { -146, -312, 40, 8 }, { -50, -314, 50, 9 }, { 44, -312, 40, 8 } }
  local sign = at(-52, -222, at(-2, 5, disc(0, 0, 37, "#B85585", { opacity = 0.4 })) ..
    disc(0, 0, 36, "#FFFFFF #FFE3EC") .. disc(0, 0, 30, "#FF9DBB #F57FA6") .. emoji("1f9c1", 0, -2, 46))
  return solid("M-150 -372H-104V-290H-150Z", look.wall, { depth = 8 }) ..
    solid("M-158 -384H-96V-364H-158Z", look.trim, { depth = 5, shade = look.shade }) ..
    solid("M-216 0V-196H112V0Z", look.wall, { depth = 14, shade = look.shade }) ..
    area(-222, -14, 334, 18, 5, look.trim) .. display(look, isOld) .. door(look, isOld) .. chocolate(look) ..
    sweets.icing(-194, 92, -316, 66, 5, look.icing, look.drip) ..
    (isOld and "" or sweets.sprinkles(sugared, 4, 26, 1)) ..
    at(-52, -176, awning(look, isOld)) .. at(172, 2, tower(look, isOld)) .. (isOld and "" or sign)
end

function bakery.new()
  local roses = { { -226, -26 }, { -206, -12 }, { -214, -34 }, { -188, -8 }, { 246, -26 }, { 260, -10 }, { 238, -8 } }
  return ground.fresh(316, 734, 290, 26) .. shade(282, 756, 272, 26, 0.5, 0.4) ..
    at(316, 752, shop(false) .. solid("M4 2H104Q110 2 110 8V16H-2V8Q-2 2 4 2Z", "#FFFDF6 #F6DCC8 #D6A48C",
      { depth = 4 }) ..
      leaves({ { -216, -12, 28, 26 }, { -180, -4, 26, 16 }, { 250, -12, 26, 24 } }, "green", 5, 11) ..
      each(roses, function(one, i)
        return ball(one[1], one[2], 7, 7, i % 2 == 0 and "#FFFFFF #FFE3EC #F0A8C2" or "#FFD3E2 #FF7FA9 #CF4479")
      end), 1.06) .. shade(268, 788, 34, 7, 0.5, 0.2) .. emoji("1f408", 270, 767, 50)
end

function bakery.old()
  return lawn.dry(310, 736, 280, 18) .. shade(292, 748, 262, 14, 0.5, 0.4) .. at(316, 752, shop(true), 1.06) ..
    weeds(110, 745, 0.9, 3) .. weeds(256, 746, 0.8, 6) .. weeds(420, 746, 0.9, 9) .. weeds(550, 745, 0.8, 12)
end

-- Small clouds from the chimney; the last one is a heart
function bakery.smoke()
  return blur(2.5, each({ { 184, 326, 10 }, { 192, 306, 13 }, { 206, 286, 16 }, { 226, 266, 18 } }, function(one, i)
    return disc(one[1], one[2], one[3], "#FFFFFF #FFE6EE", { opacity = 0.95 - 0.08 * i })
  end) .. at(266, 232, faded(0.8, flat(sweets.heart, "#FFFFFF #FFE0EA")), 1, 14))
end


return bakery
