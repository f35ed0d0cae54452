-- Drawing functions for the Blossom Festival: an evening under cherry trees. y counts from the top of the picture.
local lawn = require "pictures/garden/lawn"
local nature = require "pictures/garden/nature"
local sky = require "pictures/garden/sky"

local evening = {}

-- Light and colours: during the festival, and in the night after it
evening.looks = {
  feast = { sky = "#6A58CC #A27BE0 #E79FD6 #FFC3BE #FFE3B8", sun = "#FFF3C4", cloud = "#FFF1F6 #FFD3E2 #D7A6E6",
    hills = { "#C9A4E6", "#AE8DDC", "#93B7B4 #86C08F" }, lawn = "#B9DD7C #7FC272 #4E9C68", rim = "#FFF2A8",
    shade = "#3A6A72" },
  night = { sky = "#1D2A66 #34429A #6A63C4 #A98AD6", sun = "#E9E4FF", cloud = "#8F93DA #6F72C0 #575BA6",
    hills = { "#5D5FB6", "#4C55A2", "#3F6C8E #3C7A80" }, lawn = "#5FA37E #3F8273 #2B5F66", rim = "#C9F0C4",
    shade = "#1B3358" },
}

-- --- Objects

-- A paper lantern that hangs from (x, y)
function evening.lantern(x, y, size, fill, isDark)
  local ribs = each({ -8, 0, 8 }, function(dx) return trace("M0 14Q# 30 0 46", dx * 2.1) end)
  local light = isDark and "" or spot(0, 30, 46, 46, "#FFE9A0", 0.75)
  return at(x, y, light .. line("M0 0V12", "#6B4A8E", 2) ..
    solid("M-9 14Q-23 20 -23 30Q-23 40 -9 46H9Q23 40 23 30Q23 20 9 14Z", fill, {
      depth = 6, dark = isDark and 0.5 or 0.25, inside = isDark and "" or blur(5, oval(0, 32, 20, 22, "#FFFBE0"), 0.75) }) ..
    line(ribs, "#8A3A2A", 1.2, { opacity = 0.28 }) .. area(-9, 10, 18, 5, 2.5, "#8A4F24") ..
    area(-9, 45, 18, 5, 2.5, "#8A4F24") .. line("M0 50V60", "#E0567A", 3), size)
end

local papers = { "#FFB08C #F67C55 #D94F2C", "#FFF0A8 #FFCB4F #EE9A1E", "#FFC2D8 #F58AB2 #CF5488",
  "#BDF0E6 #62CDBE #2A9A90" }

-- `count` lanterns on a string between two points, which sags by `deep` in the middle
function evening.lanterns(x1, y1, x2, y2, deep, count, size, isDark)
  local cx, cy = (x1 + x2) / 2, (y1 + y2) / 2 + 2 * deep
  return line(trace("M# #Q# # # #", x1, y1, cx, cy, x2, y2), "#5E4488", 2.6 * size) .. each(count, function(i)
    local t = (i - 0.5) / count
    local a, b, c = (1 - t) ^ 2, 2 * t * (1 - t), t * t
    return evening.lantern(a * x1 + b * cx + c * x2, a * y1 + b * cy + c * y2, size, papers[i % #papers + 1], isDark)
  end)
end

-- A flowering cherry tree, 400 high at size 1, with its foot at (x, y)
function evening.tree(x, y, size, seed)
  local crown = { { -84, -262, 86, 66 }, { 82, -270, 88, 66 }, { 0, -338, 108, 74 }, { 0, -248, 92, 52 } }
  local trunk = "M-34 8Q-17 -6 -17 -60Q-18 -130 -40 -190L-96 -246L-76 -262L-22 -214L-6 -300H8L12 -214L78 -268" ..
    "L96 -250L34 -180Q20 -120 19 -60Q20 -6 40 8Q14 14 2 6Q-14 14 -34 8Z"
  return at(x, y, spot(-20, 10, 130, 26, "#2F4A6A", 0.5, 0.25) ..
    solid(trunk, "#C48A72 #8C5650 #55324A", { depth = 10, shade = "#2E1A3A" }) ..
    cut(trunk, blur(8, oval(0, -190, 160, 90, "#4A1E3A"), 0.55)) .. leaves(crown, "pink", seed, 29) ..
    nature.blossoms(crown, 26, { "white", "pink", "white" }, seed + 3), size)
end

-- Petals in the air, within a rectangle
function evening.petals(x, y, w, h, count, seed)
  local chance = dice(seed)
  return each(count, function()
    local size = chance(0.7, 1.5)
    return at(x + chance(0, w), y + chance(0, h), flat("M-6 0Q-2 -5 6 -2Q3 5 -6 0Z", "#FFF6FA #FFC4DA"), size,
      math.floor(chance(0, 360)))
  end)
end

-- --- Scenery

-- Sky and hills for x from `left` to `right`, as the background of a lawn that begins at about `low`.
function evening.place(left, right, low, look)
  local w = right - left
  local function ridge(y, up, count, seed)
    local chance, points = dice(seed), {}
    for i = 0, count do points[i + 1] = { left + w * i / count, y - chance(0, up) } end
    return lawn.below(points, 300)
  end
  local sunX = left + w * 0.68
  return area(left, 0, w, low + 20, 0, look.sky) .. spot(sunX, low - 46, 340, 200, look.sun, 0.9) ..
    ball(sunX, low - 60, 34, 34, "#FFFFFF " .. look.sun, 0.95) ..
    each({ { 0.2, 0.46, 1.2, 0.8 }, { 0.5, 0.24, 0.9, 0.65 }, { 0.83, 0.54, 1.1, 0.75 } }, function(one)
      return sky.cloud(left + w * one[1], low * one[2], one[3] * (low + 60) / 400, one[4], look.cloud)
    end) ..
    flat(ridge(low - 34, 34, 7, 3), look.hills[1]) .. flat(ridge(low - 14, 30, 6, 8), look.hills[2]) ..
    flat(ridge(low + 4, 20, 5, 5), look.hills[3], "", fromAbove)
end

-- A wave of lawn with a light edge
function evening.lawn(points, look)
  return lawn.hill(points, look.lawn, 0.8, 0.3, { light = look.rim, dark = look.shade })
end

return evening
