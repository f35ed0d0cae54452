-- Plants of the trophy house: bushes along the walls, hanging baskets, roses that climb the second arch.
local depth = require "pictures/trophies/depth"
local nature = require "pictures/garden/nature"

local plants = {}

-- { x, y, half the width, half the height, kind }
function plants.bushes(list)
  return each(list, function(one, i)
    local x, y, rx, ry, kind = table.unpack(one)
    return spot(x - rx * 0.1, y + ry * 0.2, rx * 1.2, ry * 0.4, "#4A1E10", 0.5, 0.3) ..
      at(x, y, leaves({ { 0, -ry * 0.7, rx, ry } }, kind, i, 6 + rx * 0.1))
  end)
end

-- A basket that hangs from the height `top`
function plants.basket(x, y, top)
  local crown = { { 0, 10, 34, 24 }, { -14, 34, 12, 22 }, { 16, 30, 11, 18 } }
  return line(trace("M# #V#", x, top, y - 16), "#8A6A4A", 3) ..
    at(x, y, leaves(crown, "green", x, 8) .. nature.blossoms({ crown[1] }, 11, { "pink", "pink", "white" }, 5))
end

-- `way` is -1 on the left side and 1 on the right one; `count` determines how high they climb.
function plants.roses(way, count)
  local chance = dice(31 + way)
  local crowns = {}
  for i = 0, count - 1 do
    local y, side = 936 - i * 30, depth.half
    local size = i > count - 4 and 0.7 or 1
    local t = (408 - y) / 760
    if t > 0 then  -- the curved part of the arch
      side = depth.half * (1 - t * t)
      y = select(2, depth.place(side, depth.bow(side), 1.28))
    end
    crowns[#crowns + 1] = { depth.x + way * side * 1.28 + chance(-6, 6), y, chance(17, 25) * size,
      chance(22, 27) * size }
  end
  return leaves(crowns, "green", 40 + way, 10) .. each(crowns, function(one)
    return each(2, function()
      local r = chance(6, 10)
      return rose(one[1] + chance(-0.8, 0.8) * one[3], one[2] + chance(-0.9, 0.9) * one[4], r, r < 8)
    end)
  end)
end

return plants
