-- Vegetable beds. Origin: between them.
local house = require "pictures/garden/house"
local nature = require "pictures/garden/nature"
local new, old = house.new, house.old

local beds = {}

-- Earth between planks, seen slightly from above
local function bed(x, y, w, h, deep, look)
  local earth = look.isOld and "#A58A5C #86704A #6B5A3A" or "#A9683C #84492A #5E3320"
  return at(x, y, spot(w / 2 - 8, h + deep, w * 0.58, 14, "#1F4A25", 0.5, 0.3) ..
    solid(trace("M10 0H#L# # 0 #Z", w - 10, w, h, h), earth, { depth = 8, shade = "#2E160C" }) ..
    line(trace("M10 0H#", w - 10), tone(look.wood, 0.2), 7) ..
    solid(trace("M-4 #H#v#H-4Z", h, w + 4, deep), look.wood, { depth = 5 }) ..
    line(trace("M0 #H#", h + deep / 2, w), tone(look.wood, 1), 2.4, { opacity = 0.6 }))
end

-- A bush on a stake with three emoji of its fruit
local function ripening(code, x, y, size, seed)
  return oval(x - 4, y + 20, size * 1.1, 12, "#3A2412", { opacity = 0.35 }) ..
    line(trace("M# #V#", x, y + 18, y - size * 0.95), "#B9763F", 4) ..
    leaves({ { x, y - 6, size * 0.5, size * 0.56 } }, "green", seed, 8) ..
    each({ { -0.24, 0.22 }, { 0.24, 0.1 }, { -0.04, -0.3 } }, function(one, i)
      return emoji(code, x + one[1] * size, y + one[2] * size - 4, size * 0.46, { turn = i * 23 - 40 })
    end)
end

local function cabbage(_, x, y, size, seed)
  return oval(x - size * 0.08, y + size * 0.42, size * 0.6, size * 0.16, "#3A2412", { opacity = 0.35 }) ..
    emoji("1f96c", x, y, size * (0.94 + seed % 3 * 0.06), { turn = seed * 5 % 14 - 7 })
end

local function crops(draw, code, x, y, step, count, size)
  local chance = dice(count)
  return steps(count, function(i)
    return draw(code, x + i * step + chance(-3, 3), y + chance(-3, 3), size, i + 3)
  end)
end

function beds.new()
  return spot(0, 24, 206, 100, "#1F5A35", 0.4, 0.5) .. bed(-176, -76, 164, 44, 20, new) ..
    crops(ripening, "1f345", -143, -62, 49, 3, 54) .. bed(12, -76, 164, 44, 20, new) ..
    crops(ripening, "1f353", 45, -62, 49, 3, 54) .. bed(-188, 16, 376, 54, 22, new) ..
    crops(cabbage, nil, -150, 26, 60, 6, 66)
end

function beds.old()
  return spot(0, 20, 206, 96, "#7C8A48", 0.5, 0.5) .. bed(-150, -62, 140, 34, 16, old) ..
    bed(16, -58, 140, 34, 16, old) .. bed(-164, 22, 320, 38, 18, old) .. house.board(96, -22, 80, 24) ..
    nature.weeds(-140, -38, 56, 6, 0.72, 2) .. nature.weeds(-140, 44, 56, 6, 0.72, 8)
end

return beds
