-- Parts of the castle: round towers, battlements, windows. `look` is the old or the restored style.
local colors = require "pictures/garden/colors"
local house = require "pictures/garden/house"

local tower = {
  new = {
    stone = "#FFFEF4 #FFEFD2 #DDAF90", shade = "#7C4568", trim = "#FFFFFF #FFEFCF #D9AF86", joints = "#D9AE88",
    pane = "#FFFBDC #FFDD7C #F4A63A", bars = "#FFFFFF", eaves = "#5A2F5E",
    tiles = { "#8CA8FF", "#718CFA", "#5D76F0", "#4D64E2" }, gleam = 0.36, roofEdge = "#2C3390",
    roofShade = "#1B1A78", roofLight = "#D6E0FF", ridge = "#FFD65C",
  },
  old = {
    isOld = true,
    stone = "#D3CBB6 #B9AE97 #8D8069", shade = "#3E342E", trim = "#C2B79E #A39880 #7D7159", joints = "#857A66",
    pane = "#55636A #3E4A50 #30393E", bars = "#C2B79E", eaves = "#3E342E",
    tiles = { "#94909C", "#827E8C", "#72707E", "#666472" }, fallen = "#423E48", gleam = 0.1, roofEdge = "#3F3C48",
    roofShade = "#25222C", roofLight = "#C9C4D0", ridge = "#8C8894",
  },
}

-- --- Roofs

-- Tiles inside a path, smaller than those of a cottage. The path and its bounding box are scaled by `size`, too.
function tower.tiles(size, path, left, top, right, bottom, look, seed, depth)
  return at(0, 0, behind(path, look.roofEdge, -1, 7) .. house.tiles(path, left, top, right, bottom, look, seed) ..
    rounding(path, { depth = depth, shade = look.roofShade, dark = 0.6,
      light = look.roofLight, bright = 0.55 }), size)
end

-- A pointed roof, `w` wide and `high`. Origin: centre of the eaves.
function tower.roof(w, high, look, seed)
  local size = 0.58
  local half, top = w / 2 / size, -high / size
  local path = trace("M# 0Q# # 0 #Q# # # 0Q0 # # 0Z", -half, -half * 0.42, top * 0.42, top, half * 0.42, top * 0.42,
    half, half * 0.3, -half)
  return tower.tiles(size, path, -half, top, half, 24, look, seed, half * 0.3)
end

-- The golden ball on top, optionally with a flag
local function finial(y, flag)
  return line(trace("M0 #v-26", y + 4), "#C98A1E", 3.4) .. ball(0, y - 2, 6, 6, colors.brass) ..
    (flag and flat(trace("M1 #q14 -7 26 1q10 6 20 0l-8 9l7 9q-12 6 -22 0q-12 -6 -23 1Z", y - 27), flag, "",
      { 1, 0, 0, 0 }) or "")
end

-- --- Walls

-- A narrow window with a round arch. (x, y) is the centre of its sill.
function tower.window(x, y, w, h, look)
  local left, right, round = x - w / 2, x + w / 2, y - h + w / 2
  local function frame(d)
    return trace("M# #V#A# # 0 0 1 # #V#Z", left - d, y + d, round, w / 2 + d, w / 2 + d, right + d, round, y + d)
  end
  return (look.isOld and "" or spot(x, y - h / 2, w * 1.7, h * 1.1, "#FFC95C", 0.45)) ..
    flat(frame(4), look.trim) .. flat(frame(0), look.pane, "", { 0.8, 0, 0.2, 1 }) ..
    line(trace("M# #V#M# #H#", x, y, y - h, left, y - h * 0.42, right), look.bars, 2.4)
end

-- Visible stones: { x, y, width } each
function tower.stones(list, look)
  return each(list, function(one)
    return area(one[1], one[2], one[3] or 18, 8, 3.5, look.joints, { opacity = 0.45 })
  end)
end

-- `count` merlons between two positions, with their base at `y`
function tower.battlement(from, to, y, count, look)
  local step, o = (to - from) / (count - 0.4), { depth = 4, shade = look.shade }
  return steps(count, function(i)
    local x = from + i * step
    return solid(trace("M# #V#H#V#Z", x, y + 5, y - 15, x + step * 0.6, y + 5), look.stone, o)
  end) .. solid(trace("M# #H#V#H#Z", from - 5, y, to + 5, y + 11, from - 5), look.trim, o)
end

-- A round tower: `w` wide, `high` up to the eaves, with a roof `cap` high. Without a roof it ends in broken stones.
function tower.draw(x, w, high, cap, look, seed, flag)
  local half = w / 2
  local top = cap and trace("V#H#V", -high, half) or trace("V#l# 14l# -20l# 24l# -12l# 16H#V", -high, w * 0.2,
    w * 0.16, w * 0.2, w * 0.22, w * 0.2, half)
  local wall = trace("M# 4", -half) .. top .. trace("4Q0 # # 4Z", 4 + w * 0.12, -half)
  local inside = tower.stones({ { -half * 0.72, -high * 0.34 }, { half * 0.1, -high * 0.52 },
    { -half * 0.5, -high * 0.74 }, { half * 0.22, -high * 0.2 } }, look)
  if cap then inside = inside .. blur(5, oval(-4, -high + 12, w + 10, 34, look.eaves, { opacity = 0.5 })) end
  local body = solid(wall, look.stone, { depth = w * 0.22, way = { 1, 0, 0, 0.1 }, shade = look.shade, dark = 0.42 }) ..
    cut(wall, inside)
  if not cap then return at(x, 0, body) end
  local rim = trace("M# #H#V#Q0 # # #Z", -half - 5, -high - 4, half + 5, -high + 8, -high + 8 + w * 0.2, -half - 5,
    -high + 8)
  return at(x, 0, body .. solid(rim, look.trim, { depth = 4, shade = look.shade }) ..
    at(0, -high, tower.roof(w + 26, cap, look, seed)) .. (look.isOld and "" or finial(-high - cap, flag)))
end

return tower
