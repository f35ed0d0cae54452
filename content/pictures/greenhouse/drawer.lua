-- The left drawer of the workbench, seen from above: three compartments full of a gardener's things. 640 x 470.
local colors = require "pictures/greenhouse/colors"
local goods = require "pictures/greenhouse/goods"

local function inside(x, y, w, h)
  local form = trace("M# #h#v#h#Z", x, y, w, h, -w)
  local grain = steps(7, function(i)
    return line(trace("M# #q60 # # 0", x, y + 18 + i * 36, i % 2 * 10 - 5, w), "#8C5428", 2, { opacity = 0.35 })
  end)
  return flat(form, "#D9A064 #C0834A #A86C38", "", fromAbove) ..
    cut(form, grain .. blur(9, line(form, "#4A2412", 26), 0.6))
end

local function rail(x, y, w, h)
  return blur(5, area(x - 4, y + 7, w, h, 5, "#4A2412"), 0.5) ..
    solid(trace("M# #h#v#h#Z", x, y, w, h, -w), "#FFDDB0 #EDB271 #C98445", { depth = 5 })
end

local function box()
  return solid("M22 0H618Q640 0 640 22V448Q640 470 618 470H22Q0 470 0 448V22Q0 0 22 0Z", "#FFD9A6 #E7A863 #B9733A",
    { depth = 10 }) .. inside(28, 28, 584, 396) .. rail(246, 28, 16, 396) .. rail(262, 222, 350, 16) ..
    solid("M0 424H640V448Q640 470 618 470H22Q0 470 0 448Z", "#FFE3BC #F0B878 #C98445", { depth = 8 })
end

-- A wooden label with an emoji of its plant
local function label(x, y, turn, code)
  return at(x, y, behind("M-36 -12H24L38 0L24 12H-36Z", "#4A2412", -2, 4, ' opacity="0.35"') ..
    solid("M-36 -12H24L38 0L24 12H-36Z", "#FFFDF4 #F6E3BD #D9B983", { depth = 2.5 }) .. disc(26, 0, 3, "#8C5A33") ..
    emoji(code, -18, 0, 20) .. line("M-4 -3H14M-4 4H8", "#B9763F", 2.4), 1, turn)
end

local function pencil(x, y, turn, color)
  return at(x, y, behind("M-60 -6H50L66 0L50 6H-60Z", "#4A2412", -2, 5, ' opacity="0.35"') ..
    flat("M-60 -6H46V6H-60Z", color, "", fromAbove) .. flat("M46 -6L66 0L46 6Z", "#FFE3BC #D9A05A") ..
    shape("M60 -2L66 0L60 2Z", "#3B2412") .. area(-66, -6, 10, 12, 3, "#FFB9C8 #E8708C") ..
    area(-58, -6, 7, 12, 0, "#D5E0E4"), 1, turn)
end

local function button(x, y, r, fill)
  return disc(x - 2, y + 4, r, "#4A2412", { opacity = 0.35 }) .. ball(x, y, r, r, fill) ..
    each({ { -3, -3 }, { 3, -3 }, { -3, 3 }, { 3, 3 } }, function(hole)
      return disc(x + hole[1], y + hole[2], 1.7, "#5A3414", { opacity = 0.7 })
    end)
end

local function seedBags()
  return each({ { 92, 112, -14, "1f337", "#E8608C" }, { 180, 96, 9, "1f33b", "#FFB52E" },
    { 102, 238, 6, "1f955", "#F67C55" }, { 188, 226, -8, "1f345", "#D94F2C" }, { 120, 340, -5, "1f33c", "#62B096" } },
    function(one) return at(one[1], one[2], goods.seeds(one[4], one[5], 84), 1, one[3]) end)
end

-- Single seeds on the bottom
local function spilt()
  local chance = dice(12)
  return each(46, function(i)
    local x, y = chance(286, 600), chance(256, 410)
    return at(x, y, oval(-1, 2, 9, 5, "#4A2412", { opacity = 0.35 }) ..
      oval(0, 0, 9, 5, i % 3 == 0 and "#FFF1CF" or i % 3 == 1 and "#F3C66E" or "#7A4A2C"), 1, chance(-80, 80))
  end)
end

-- Decorative emoji: code point, x, y, size, turn
local loose = {
  { "1f9f6", 552, 100, 100, 0 }, { "1f9f6", 330, 158, 72, 40 }, { "1fa9b", 440, 122, 84, 20 },
  { "1f58d-fe0f", 566, 184, 66, 60 }, { "1f9f7", 300, 196, 48, 10 }, { "1f4cc", 470, 48, 38, 20 },
  { "1f3f7-fe0f", 424, 260, 56, 10 }, { "1f95c", 524, 338, 52, 30 }, { "1f9c4", 318, 296, 80, 0 },
  { "1f9c4", 388, 324, 70, 30 }, { "1f9c4", 322, 378, 74, -30 }, { "1fad8", 474, 292, 70, 0 },
  { "1fad8", 548, 388, 62, 60 }, { "1f41a", 586, 330, 50, 20 },
}

local function looseThings()
  return each(loose, function(one)
    local code, x, y, size, turn = table.unpack(one)
    return oval(x - 3, y + size * 0.28, size * 0.8, size * 0.36, "#4A2412", { opacity = 0.4, blur = 3 }) ..
      emoji(code, x, y, size, { turn = turn })
  end)
end

return function()
  return box() .. seedBags() .. label(196, 346, -34, "1f33f") .. label(190, 386, 8, "1f339") ..
    pencil(364, 70, 8, "#FFE27A #FFB52E #D98214") .. pencil(424, 198, -5, "#A5E6FA #45B6E9 #2789C2") .. spilt() ..
    looseThings() .. label(556, 276, 14, "1f337") .. button(392, 112, 14, "#FFD3E2 #FF7FA9 #CF4479") ..
    button(380, 166, 12, "#FFFFFF #F3E3C8 #D6BE98") .. button(500, 184, 13, "#B4E474 #5BB152 #2F7A4A") ..
    button(436, 392, 13, "#8FDDF7 #45B6E9 #2789C2") .. button(596, 398, 11, "#FFE78A #FFB52E #C77A16")
end
