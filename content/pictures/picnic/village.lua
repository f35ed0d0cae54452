-- The scenery in the centre of the board: a village by a river, small and bright like a toy. Between x 134 and 614, y
-- 134 and 846; the tray for the die is in its lower half.
local cottage = require "pictures/cottage/cottage"
local lawn = require "pictures/garden/lawn"
local mill = require "pictures/orchard/mill"
local nature = require "pictures/garden/nature"
local sky = require "pictures/garden/sky"

local village = { sails = { x = 506, y = 222, size = 0.42 } }  -- position of the rotating sails

local function tree(x, y, size, kind, seed, fruit)
  local crown = { { 0, -92, 48, 42 }, { -30, -68, 32, 27 }, { 32, -70, 32, 27 } }
  return at(x, y, spot(-10, 2, 58, 14, "#1F5A35", 0.5, 0.3) ..
    solid("M-9 4Q-6 -30 -8 -62H8Q6 -30 10 4Q0 9 -9 4Z", "#D9A06A #A8693D #6E3F26", { depth = 4 }) ..
    leaves(crown, kind, seed, 13) .. (fruit and nature.fruit(crown, 27, fruit, 21, seed) or ""), size)
end

local function bush(x, y, rx, ry, kind, seed)
  return spot(x - 5, y + ry * 0.9, rx * 1.15, ry * 0.45, "#1F5A35", 0.5, 0.3) ..
    leaves({ { x, y, rx, ry }, { x - rx * 0.7, y + ry * 0.35, rx * 0.55, ry * 0.6 },
      { x + rx * 0.7, y + ry * 0.3, rx * 0.55, ry * 0.6 } }, kind, seed, 10)
end

local function background()
  return area(130, 130, 490, 190, 0, "#5FC4F0 #A6E0F6 #E9F9F4") .. spot(570, 140, 200, 130, "#FFFDE8", 0.9) ..
    sky.clouds{ { 196, 166, 0.66, 0.95 }, { 388, 180, 0.56, 0.9 } } ..
    flat("M130 290V236Q180 206 240 232Q320 196 400 230Q480 204 540 226Q590 210 620 230V290Z", "#A8DFC9 #84CBB4", "",
      fromAbove) .. area(130, 262, 490, 40, 0, "#37B7DA #7BE0DC") ..
    lawn.hill({ { 120, 292 }, { 230, 276 }, { 374, 286 }, { 520, 272 }, { 630, 284 } }, "#B9E67A #8AD060 #6FC255") ..
    each({ { 150, 304, 0.9 }, { 190, 300, 0.7 }, { 396, 296, 0.8 }, { 424, 300, 0.95 }, { 580, 294, 0.8 },
      { 606, 300, 0.95 } }, function(one, i) return nature.farTree(one[1], one[2], one[3], i) end) ..
    lawn.hill({ { 120, 338 }, { 230, 324 }, { 374, 334 }, { 520, 320 }, { 630, 336 } }, "#B4E474 #8FD860 #6FC255",
      0.7, 0.3)
end

-- The river, its far bank and the near one
local function river()
  local bank = "M120 412Q190 376 250 400Q330 428 420 400Q520 368 630 408"
  return line(bank, "#4E9A44", 12, { opacity = 0.5 }) ..
    flat(bank .. "V446Q520 410 424 442Q330 468 246 438Q190 416 120 450Z", "#8FE6E2 #46C4DC #2F9FC6", "", fromAbove) ..
    line(bank, "#FFFFFF", 4, { opacity = 0.85 }) ..
    each({ { 170, 414 }, { 236, 421 }, { 296, 433 }, { 440, 418 }, { 560, 404 } }, function(one)
      return area(one[1], one[2], 22, 2.4, 1.2, "#FFFFFF", { opacity = 0.7 })
    end) ..
    lawn.hill({ { 120, 452 }, { 190, 424 }, { 246, 444 }, { 330, 470 }, { 424, 446 }, { 520, 414 }, { 630, 450 } },
      "#A6DF6C #84CD5D #62B755", 0.6)
end

-- Stepping stones from the door across the water to the tray
local function stones()
  return each({ { 352, 394, 15 }, { 362, 411, 17 }, { 356, 430, 18 }, { 368, 450, 19 }, { 360, 472, 21 } },
    function(one)
      local x, y, r = table.unpack(one)
      return oval(x - 2, y + 5, r * 2.1, r * 0.9, "#146A84", { opacity = 0.4 }) ..
        ball(x, y, r, r * 0.5, "#FFFDF6 #F3E3C8 #C9AE88")
    end)
end

-- Flower beds in the corners beside the tray
local function beds()
  local places = { { 176, 520 }, { 128, 548 }, { 206, 500 }, { 204, 800 }, { 168, 826 }, { 214, 764 } }
  local flowers = { { 164, 486, "1f337", 40 }, { 196, 494, "1f33c", 34 }, { 590, 482, "1f33b", 46 },
    { 556, 492, "1f339", 38 }, { 160, 770, "1fabb", 42 }, { 588, 772, "1f337", 42 } }
  return each({ -1, 1 }, function(side)
    return each(places, function(place, i)
      local size = 1 - (i - 1) % 3 * 0.1
      return bush(374 + side * place[1], place[2], 34 * size, 23 * size, ({ "green", "deep", "pink" })[(i +
        (side > 0 and 1 or 0)) % 3 + 1], i * 4 + side)
    end)
  end) .. each(flowers, function(one)
    local x, y, code, size = table.unpack(one)
    return spot(x - 2, y + size * 0.44, size * 0.4, 6, "#1F5A35", 0.5) .. emoji(code, x, y, size)
  end)
end

-- Grass everywhere except on the tray
local function tufts()
  local chance = dice(5)
  return each(34, function(i)
    local x, y = chance(140, 612), chance(470, 840)
    return (x - 374) ^ 2 + (y - 652) ^ 2 > 200 ^ 2 and grass(x, y, 0.5, i, 0.7) or ""
  end)
end

function village.draw()
  return background() .. river() .. tree(590, 362, 0.78, "green", 4, "1f34b") .. tree(162, 372, 0.92, "pink", 4) ..
    at(506, 366, mill.new(), 0.44) .. at(306, 380, spot(-10, 6, 220, 30, "#1F5A35", 0.5, 0.3) .. cottage.new(), 0.5) ..
    stones() .. bush(424, 374, 24, 14, "deep", 4) .. nature.afloat("1f9a2", 502, 402, 50) ..
    nature.afloat("1f986", 198, 408, 36) .. tufts() .. beds()
end

-- The sails of the mill around their centre, rotated by the game
village.drawSails = mill.sails

return village
