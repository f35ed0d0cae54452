-- The pier. Origin: its landward end. The deck is seen slightly from above: its front edge is 20 below its centre.
local house = require "pictures/garden/house"
local new, old = house.new, house.old

local pier = {}

local function plank(x, w, look, turn)
  return at(x, 0, flat(trace("M1 -18H#L# 20H-1Z", w, w - 2), look.isOld and "#C4AA84 #A58A66 #8C7353" or
    "#FFDDB0 #EFB578 #D9955A", "", { 0.6, 0, 0.4, 1 }) ..
    flat(trace("M-1 20H#V30H-1Z", w - 2), look.isOld and "#75624C" or "#A9612F") ..
    line(trace("M4 -15H#", w - 4), "#FFFFFF", 2, { opacity = look.isOld and 0.2 or 0.5 }), 1, turn)
end

local function post(x, fill, size, turn)
  return at(x, 0, solid("M-8 12H8V72Q0 77 -8 72Z", fill, { depth = 4, way = { 1, 0, 0, 0 } }), size, turn)
end

-- White posts with a rope
local function railing()
  local rope = each(4, function(i) return trace("M# -56Q# -32 # -56", i * 92 - 76, i * 92 - 30, 16 + i * 92) end)
  return steps(5, function(i)
    return at(16 + i * 92, 0, solid("M-6 -12V-62H6V-12Z", "#FFFFFF #E6D3B4", { depth = 3 }) ..
      ball(0, -64, 8, 6, "#8FDDF7 #2789C2"))
  end) .. line(rope, "#B9763F", 7) .. line(rope, "#FFE0B4", 3.5)
end

local function dolphin(x, y)
  local above = trace("M# #h140v108h-140Z", x - 70, y - 110)
  return oval(x, y, 104, 17, "#FFFFFF", { opacity = 0.85 }) ..
    cut(above, emoji("1f42c", x, y - 30, 88, { turn = -12 })) ..
    each({ { -32, 0, 32 }, { 2, -5, 36 }, { 34, 0, 32 } }, function(one)
      return oval(x + one[1], y + one[2], one[3], 12, "#FFFFFF")
    end) ..
    each({ { -44, -16, 5 }, { 46, -20, 4.5 }, { 60, -6, 3.5 }, { -56, -4, 3.5 } }, function(one)
      return disc(x + one[1], y + one[2], one[3], "#FFFFFF", { opacity = 0.9 })
    end)
end

-- An object on the deck
local function cargo(code, x, y, size)
  return spot(x - 4, y + size * 0.42, size * 0.66, size * 0.14, "#5A3414", 0.5, 0.2) .. emoji(code, x, y, size)
end

function pier.new()
  return blur(7, area(-10, 44, 410, 36, 8, "#0F5C78"), 0.4) .. steps(5, function(i)
    return oval(17 + i * 92, 74, 40, 10, "#FFFFFF", { opacity = 0.6 }) .. post(16 + i * 92, "#C98A55 #8C4F22")
  end) .. area(-14, -17, 416, 46, 3, "#8C4F22") ..
    steps(20, function(i) return plank(-16 + i * 21, 20.4, new) end) .. railing() .. cargo("1f9ad", 324, -18, 74) ..
    cargo("1f4e6", 90, -14, 54) .. cargo("1f4e6", 130, 2, 38) .. dolphin(236, -86)
end

-- The posts are in the same places as those of the restored pier.
function pier.old()
  local chance = dice(8)
  return steps(5, function(i) return post(16 + i * 92, "#98805E #5E4A34", { 0.8, 0.97 }, chance(-2, 2)) end) ..
    line("M0 14L180 18M268 20L352 12", "#75624C", 8) .. steps(18, function(i)
      return (i < 3 or i > 14 or chance(0, 1) < 0.5) and plank(-14 + i * 21, 20, old, chance(-5, 5))
    end) .. house.board(236, 58, 76, 12) .. house.board(150, 66, 60, -14)
end

return pier
