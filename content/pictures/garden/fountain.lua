-- Drawing functions for fountains: bowls and falling water. `look` contains the colours of stone, rim and water.
local fountain = {
  old = { stone = "#C9C3AC #A7A08A #7F7966", shade = "#3E3A2A", joints = "#7F7966", rim = "#D3CDB8 #B2AB95",
    under = "#8F8973", inside = "#6A6550", water = "#6E6A4C #59563C" },
}

-- A bowl `high` and 2 * rx wide, with its rim at `y`
function fountain.bowl(y, rx, ry, high, look)
  return solid(trace("M# #Q# # 0 #Q# # # #Z", -rx, y, -rx * 0.8, y + high, y + high + 3, rx * 0.8, y + high, rx, y),
    look.stone, { depth = 9, way = { 1, 0, 0, 0.4 }, shade = look.shade }) ..
    oval(0, y, rx * 2, ry * 2, look.rim) .. oval(0, y + 1, rx * 1.72, ry * 1.6, look.water)
end

-- Thin curtains of water to both sides, each from the edge of a bowl to a point below: { x, y, toX, toY }
function fountain.curtains(list, width)
  local falls = each(list, function(one)
    return each({ -1, 1 }, function(side)
      local x, y, toX, toY = side * one[1], one[2], side * one[3], one[4]
      return trace("M# #Q# # # #", x, y, toX, y + 4, toX, toY)
    end)
  end)
  return line(falls, "#BFF1FA", width, { opacity = 0.55 }) .. line(falls, "#FFFFFF", width * 0.4, { opacity = 0.9 })
end

-- Drops between two heights, up to `far` on both sides; `size` is the largest one
function fountain.drops(far, top, foot, size)
  local chance = dice(8)
  return each(16, function()
    return disc(chance(-far, far), chance(top, foot), chance(size * 0.45, size), "#FFFFFF", { opacity = 0.8 })
  end)
end

return fountain
