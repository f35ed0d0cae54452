-- Film Night in the garden, from the sky to the foreground: a cloth between two trees as the screen, the guests in
-- front of it, and the lawn with the path of rewards. 664 x 860.
local colors = require "pictures/garden/colors"
local duckling = require "pictures/title/duckling"
local market = require "pictures/garden/market"
local nature = require "pictures/garden/nature"
local scene = require "pictures/offers/scene"
local cos, sin, pi = math.cos, math.sin, math.pi

local film = {}

local function sky()
  local chance = dice(8)
  return area(0, 0, 664, 300, 0, "#2C2A78 #5A46A8 #A869BE #F095AE #FFC49A") .. steps(34, function()
    return disc(chance(6, 658), chance(4, 130), chance(0.9, 2.2), "#FFF6D8", { opacity = chance(0.4, 1) })
  end) .. glow(46, 52, 66, "#FFF3C0", 0.5) .. ball(46, 52, 22, 22, "#FFFFFF #FFF6D0 #F3DDA0") ..
    flat("M0 232Q90 196 190 220T380 206T540 222T664 200V300H0Z", "#8C6BC0 #7A64B4", 'opacity="0.85"')
end

local function lawn()
  return scene.waves({ { { { -60, 246 }, { 120, 236 }, { 330, 250 }, { 520, 238 }, { 720, 250 } },
    "#5B8F86 #3C7468 #2F6460" } },
    "#C9E8A8", "#2A2A66") ..
    scene.waves({ { { { -60, 330 }, { 160, 318 }, { 360, 334 }, { 540, 322 }, { 720, 336 } },
      "#438077 #37706C #2C5C62" } },
      "#A5D8A0", "#20305A") .. area(0, 440, 664, 420, 0, "#2F6265 #28535E #1F4356")
end

local function tree(x, y, size, seed)
  return at(x, y, spot(-10, 4, 70, 14, "#1A2A4A", 0.5, 0.3) ..
    nature.limb(0, 6, -6, -60, 4, -130, 34, 20, "#8A6A86 #6A4C74 #46305C") ..
    leaves({ { 0, -176, 92, 64 }, { -56, -140, 58, 42 }, { 58, -142, 56, 42 } }, "deep", seed, 17) ..
    faded(0.2, leaves({ { 0, -176, 92, 64 }, { -56, -140, 58, 42 }, { 58, -142, 56, 42 } }, "pink", seed, 17)), size)
end

-- The film shows a bay in the morning. The duckling that swims in it is a separate picture.
local function cloth()
  local form = "M0 4Q84 -6 168 2T330 2Q334 90 328 190Q248 198 166 192T4 192Q-4 96 0 4Z"
  local water = area(10, 118, 312, 72, 0, "#5CD0EC #37A9DA") ..
    line("M34 142h40M244 150h52M60 172h30M218 176h36", "#FFFFFF", 4, { opacity = 0.6 })
  local shown = area(10, 10, 312, 116, 0, "#7FD4FA #D8F4FB #FFF3CE") .. spot(280, 40, 110, 90, "#FFF0A8", 0.9) ..
    flat("M10 118Q60 92 120 110T240 104T322 112V124H10Z", "#9ADDB0 #7CC893") .. water
  return glow(166, 96, 270, "#FFF4D0", 0.6) .. line("M-52 -22L6 8M384 -30L326 6", "#E9D9C0", 3) ..
    behind(form, "#1E1C52", -4, 8, ' opacity="0.35"') .. flat(form, "#FFFFFF #F6EFE6") ..
    cut("M22 10H310A12 12 0 0 1 322 22V178A12 12 0 0 1 310 190H22A12 12 0 0 1 10 178V22A12 12 0 0 1 22 10Z", shown) ..
    each({ 8, 322 }, function(x) return area(x - 4, -6, 8, 20, 3, "#FFD9A6 #C9834A") end)
end

-- Guests on cushions, seen from behind, with light on their outlines
local ears = {
  bear = function() return disc(-30, -52, 15, "#33305F") .. disc(30, -52, 15, "#33305F") end,
  rabbit = function() return oval(-15, -78, 20, 66, "#33305F") .. oval(17, -78, 20, 66, "#33305F") end,
  cat = function() return flat("M-38 -34L-34 -74L-8 -56ZM38 -34L34 -74L8 -56Z", "#33305F") end,
}
local function viewer(x, size, kind, cushion)
  local form = "M-62 40Q-60 -6 -34 -12Q-46 -24 -44 -38Q-40 -64 0 -64Q40 -64 44 -38Q46 -24 34 -12Q60 -6 62 40Z"
  return at(x, 320, spot(-6, 48, 96, 18, "#142440", 0.6, 0.3) .. ears[kind]() ..
    flat(form, "#3C3870 #2B2A5C", "", fromAbove) ..
    cut(form, blur(2, line("M-46 -40Q-40 -64 0 -64T46 -40", "#FFE7C0", 7), 0.8)) ..
    solid("M-66 34Q0 24 66 34Q80 46 66 58Q0 68 -66 58Q-80 46 -66 34Z", cushion, { depth = 7, shade = "#2A1A50" }), size)
end

local function grasses()
  local chance = dice(21)
  return steps(44, function(i)
    return tuft(chance(0, 664), chance(370, 856), chance(0.6, 0.9), i % 2 == 0 and "#4C8F80" or "#1D4254", 0.7)
  end)
end

function film.draw()
  return sky() .. lawn() .. tree(20, 262, 0.9, 5) .. tree(450, 254, 0.86, 9) .. tree(640, 268, 1, 14) ..
    at(70, 52, cloth()) .. market.garland(10, 92, 70, 56, 12, 0.9) .. market.garland(400, 56, 664, 76, 26, 1) ..
    viewer(140, 0.7, "bear", "#F0795E #B4405A") .. viewer(238, 0.66, "rabbit", "#F2B84A #B9703A") ..
    viewer(334, 0.7, "cat", "#6FB6E8 #3C6AB0") .. grasses()
end

function film.hero() return duckling.draw() end

-- A popcorn stand, drawn in front of the seller. 250 x 120.
function film.stand()
  local front = "M14 30H236L226 112Q125 122 24 112Z"
  return spot(122, 114, 126, 14, "#1A2444", 0.6, 0.4) .. flat(front, "#FFFDF6 #F1DDC4") ..
    cut(front, each(4, function(i)
      local x = i * 56
      return flat(trace("M# 26H#L# 124H#Z", x - 34, x - 6, x - 8, x - 34), colors.coral, "", fromAbove)
    end)) .. rounding(front, { depth = 9, dark = 0.45, bright = 0.4 }) ..
    solid("M4 20Q4 14 10 14H240Q246 14 246 20V32Q246 38 240 38H10Q4 38 4 32Z", colors.wood, { depth = 4 }) ..
    emoji("1f39f-fe0f", 42, 6, 56, { turn = -12 }) .. emoji("1f964", 206, 2, 54)
end

-- Stepping stones from one reward to the next, 150 x 86: from the upper left to the lower right
function film.stones()
  return each({ { 12, 10, 13 }, { 46, 13, 15 }, { 80, 24, 16 }, { 106, 44, 17 }, { 118, 70, 18 } }, function(one)
    local x, y, size = table.unpack(one)
    return oval(x - 1, y + 4, size * 2.1, size * 1.15, "#12283E", { opacity = 0.5 }) ..
      ball(x, y, size, size * 0.5, "#F4EEFF #C9C0EA #8F86C4")
  end)
end

return film
