-- Harvest Days: Hanna's stall between the fields, under a golden sky, with crates of ripe crops in front.
local cart = require "pictures/orchard/cart"
local colors = require "pictures/garden/colors"
local market = require "pictures/garden/market"
local nature = require "pictures/garden/nature"
local people = require "pictures/people/people"
local scene = require "pictures/offers/scene"
local sky = require "pictures/garden/sky"

local harvest = {}

local warm, dark = "#FFF6A8", "#5C8A3C"

-- A field with furrows that lead to the vanishing point
local function field(x, w, fill, furrow)
  local function low(one) return 332 + (one - 332) * 1.5 end
  return flat(trace("M# 150H#L# 236H#Z", x, x + w, low(x + w), low(x)), fill, "", fromAbove) ..
    line(each(6, function(i)
      local one = x + w * i / 7
      return trace("M# 152L# 234", one, low(one))
    end), furrow, 2.2, { opacity = 0.5 })
end

local function sheaf(x, y, size)
  local stalks = each(13, function(i)
    local lean = (i - 7) * 5.4
    return line(trace("M# 0Q# -34 # -74", lean * 0.62, lean * 0.16, lean), i % 2 == 0 and "#E9AE3C" or "#FFD873", 5) ..
      oval(lean, -82 + math.abs(i - 7) * 1.8, 9, 22, i % 2 == 0 and "#FFE79A #E9A832" or "#FFF0B4 #F3BE4C")
  end)
  return at(x, y, spot(-4, 0, 44, 9, dark, 0.6, 0.3) .. stalks .. area(-20, -40, 40, 10, 5, "#FF9A76 #D9502C"), size)
end

function harvest.draw()
  return area(0, 0, 664, 240, 0, "#59B4F0 #A9DDF8 #FFF1CE #FFD9A0") .. spot(560, 130, 260, 120, "#FFE9A8", 0.9) ..
    sky.clouds({ { 96, 74, 0.8, 0.9 }, { 500, 60, 0.9, 0.8 } }, "#FFFFFF #FFFAF2 #FFDDC4") ..
    flat("M0 148Q90 104 190 136T380 118T540 134T664 108V240H0Z", "#BFD2EA #CFE0D0") ..
    flat("M0 164Q160 140 330 152T664 146V260H0Z", "#E3EC98 #C6E088") ..
    field(96, 84, "#FFE9A6 #F6CF6C", "#D9A544") .. field(206, 84, "#C6B0E4 #A88FD6", "#7F63B8") ..
    field(330, 92, "#FFE9A6 #F3C860", "#D9A544") .. field(500, 90, "#CFE58E #A9D27A", "#7FB85F") ..
    each({ { 20, 188, 0.8 }, { 168, 180, 0.62 }, { 306, 182, 0.66 }, { 470, 186, 0.7 }, { 648, 190, 0.9 } },
      function(one, i)
      return nature.farTree(one[1], one[2], one[3], i + 3, i % 2 == 0 and "green" or nil)
    end) .. scene.waves({ { { { -60, 232 }, { 130, 218 }, { 330, 234 }, { 520, 222 }, { 720, 232 } },
      "#C6E56C #93CF5C" },
      { { { -60, 316 }, { 160, 300 }, { 340, 318 }, { 540, 306 }, { 720, 318 } }, "#ACDB62 #74BD52" } }, warm, dark) ..
    sheaf(306, 344, 0.94) .. sheaf(358, 358, 1.1) .. at(536, 388, cart.new(), 0.92) ..
    each({ { 396, 412 }, { 640, 426 }, { 276, 424 } }, function(one, i)
      return grass(one[1], one[2], 0.7, i) .. daisy(one[1] + 12, one[2] - 4, 0.8, wildColor(i))
    end)
end

-- Crates on a table, drawn in front of a guest: 290 x 150
function harvest.table()
  local function crate(x, codes)
    return at(x, 62, each(5, function(i)
      local size = i < 3 and 48 or 54
      return emoji(codes[i % #codes + 1], ({ -20, 22, -32, 2, 34 })[i], i < 3 and -32 or -14, size,
        { turn = i * 23 % 30 - 15 })
    end) .. solid("M-52 -2H52L47 36H-47Z", colors.wood, { depth = 6 }) .. line("M-50 12H50M-48 24H48", "#A9612F", 2.6,
      { opacity = 0.55 }))
  end
  return spot(142, 142, 150, 16, dark, 0.6, 0.4) .. crate(66, { "1f34e", "1f350" }) ..
    crate(216, { "1f353", "1f347" }) ..
    solid("M6 96H284V112H6Z", "#FFD9A2 #E3A05E #B76C33", { depth = 4 }) ..
    solid("M16 112H274L268 146H22Z", "#FFFDF6 #F3E2CC", { depth = 7 }) ..
    cut("M16 112H274L268 146H22Z", each(5, function(i)
      return area(i * 56 - 42, 110, 28, 40, 0, "#C7A2F4 #8E5BD8")
    end)) .. market.sign(141, 128, 64, 34, "1f9fa", 30)
end

-- After the event: the last light on the fields, and all helpers at one table. 664 x 300.
function harvest.evening()
  return area(0, 0, 664, 200, 0, "#6A52B8 #B77BC6 #FF9F9A #FFD08A") .. spot(332, 150, 300, 110, "#FFE9A0", 0.9) ..
    ball(332, 138, 34, 34, "#FFFFFF #FFF3B8 #FFD86A") ..
    flat("M0 128Q90 84 190 116T380 102T540 114T664 90V220H0Z", "#8E74C4", 'opacity="0.7"') ..
    scene.waves({ { { { -60, 158 }, { 130, 146 }, { 330, 158 }, { 520, 148 }, { 720, 158 } }, "#D9B56A #A9904E" },
      { { { -60, 206 }, { 160, 196 }, { 340, 208 }, { 540, 198 }, { 720, 208 } }, "#8FA85A #5E8A52" } }, "#FFE0A0",
      "#5A3A6A") ..
    sheaf(54, 232, 1) .. sheaf(620, 236, 1.1) .. market.garland(-10, 40, 674, 36, 34, 1) ..
    people.at(164, 272, 0.6, "bear", "1f956") .. people.at(500, 272, 0.6, "mouse", "1f353") ..
    people.at(332, 272, 0.64, "hamster", "1f967") .. spot(332, 296, 300, 18, "#3B1F3A", 0.6, 0.5) ..
    solid("M40 262Q40 254 48 254H616Q624 254 624 262V272H40Z", "#FFE3BC #E9AE6C #B9703A", { depth = 4 }) ..
    solid("M52 272H612V312H52Z", "#FFFDF6 #F0DCC8", { depth = 6 }) .. cut("M52 272H612V312H52Z", each(10, function(i)
      return area(52 + (i - 1) * 56, 270, 28, 44, 0, "#C7A2F4 #8E5BD8")
    end)) .. emoji("1f347", 250, 246, 44) .. emoji("1f34e", 416, 248, 38) .. emoji("1f56f-fe0f", 92, 232, 54) ..
    emoji("1f349", 576, 238, 50)
end

return harvest
