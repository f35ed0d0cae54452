-- Drawing functions for glowing crystals.
local colors = {
  violet = "#F6DBFF #C98BFF #8B4BE0 #5B2BAA", teal = "#DDFFF6 #6CEBD6 #22B5B0 #0D7580",
  pink = "#FFE3F0 #FF9CC4 #E2558F #A12B68", gold = "#FFF7C8 #FFD455 #F2A01E #B4620C",
  blue = "#E1F6FF #7FD2FF #2E93E0 #17589E", green = "#EBFFCB #A4E85C #4FB03C #23703A",
}

local gems = {}

-- A crystal, `w` wide and `h` high, that grows upwards from its foot and leans by `turn` degrees
function gems.crystal(x, y, w, h, color, turn)
  local fill, half, tip = colorsOf(colors[color]), w / 2, h * 0.26
  local middle, top = half * 0.16, -(h - tip * 1.15)
  return at(x, y,
    flat(trace("M# 0L# #L# #L# #L# 5Z", -half, -half, tip - h, -middle, -h, middle, top, middle),
      fill[2] .. " " .. fill[3] .. " " .. fill[4], "", { 0.5, 0, 0.3, 1 }) ..
    flat(trace("M# 5L# #L# #L# #L# 0Z", middle, middle, top, -middle, -h, half, tip * 0.86 - h, half),
      fill[1] .. " " .. fill[2] .. " " .. fill[3], "", { 0.7, 0, 0.4, 1 }) ..
    line(trace("M# -3V#L# #", middle, top, -middle, -h), "#FFFFFF", math.max(1.3, w * 0.07), { opacity = 0.75 }) ..
    line(trace("M# #V#", half * 0.62, -h * 0.16, -h * 0.52), "#FFFFFF", math.max(1.4, w * 0.1), { opacity = 0.55 }),
    1, turn)
end

-- Several crystals { x, y, width, height, turn, colour }; `color` is the default
function gems.group(list, color)
  return each(list, function(one) return gems.crystal(one[1], one[2], one[3], one[4], one[6] or color, one[5]) end)
end

-- A small cluster, 90 wide, with its light
function gems.cluster(x, y, size, color)
  return at(x, y, spot(0, -24, 70, 56, tone(colors[color], 0.33), 0.4) .. gems.group({ { -22, 2, 17, 42, -28 },
    { 24, 2, 18, 46, 26 }, { -9, 3, 20, 64, -9 }, { 11, 5, 23, 52, 10 }, { -2, 8, 15, 30, -3 } }, color), size)
end

function gems.light(x, y, rx, ry, color, strength) return spot(x, y, rx, ry, tone(colors[color], 0.33), strength) end

return gems
