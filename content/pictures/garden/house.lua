-- Drawing functions for houses: roofs, windows, doors, boards. `look` is the old or the restored style.
local colors = require "pictures/garden/colors"

local house = {
  new = {
    wall = "#FFFBEA #FFF0CF #EBCF9E", dark = 0.26, trim = "#FFFFFF #F6E6CC #D9B98C", bars = "#FFFFFF",
    stones = { "#FFFDF6 #E3D3BC #B9A284", "#F3E2CC #D5BFA0 #A98F6C", "#F8EBD6 #DDC8A8 #B0946E" },
    pane = "#E8FBFF #9FE0F5 #5FBFE6", door = colors.door, wood = colors.wood, bark = colors.bark,
    tiles = { "#FFA07A", "#F9805A", "#EE6A45", "#E65C3A" }, gleam = 0.28, roof = "#FFB08C #F67C55 #DD5332",
    roofEdge = "#A93A22", roofShade = "#8E2A1C", bargeboard = "#FFF6E4", chimney = "#F3E2CC #D9BFA0 #B99873",
  },
  old = {
    isOld = true,
    wall = "#DDD6BF #C9BEA2 #A39779", dark = 0.3, trim = "#C9BEA6 #A99C82 #857A64", bars = "#A99C82",
    stones = { "#C4BCAB #A59D8C #847C6B", "#B8B09F #9A9281 #797160", "#CFC8B8 #ACA493 #8A8271" },
    pane = "#5C6B70 #46545A #38444A", door = "#8FA3A3 #728888 #586D6E", wood = "#BDA27C #98805E #745F45",
    bark = "#A9987F #85745E #5E5142",
    tiles = { "#A58E80", "#94806F", "#877263", "#7B685A" }, gleam = 0.1, roof = "#A58E80 #877263 #6C594C",
    roofEdge = "#4F4238", roofShade = "#3A2E26", bargeboard = "#BDB196", chimney = "#A89A8C #85786B",
  },
}

-- Returns a style with some values replaced.
function house.with(look, own) return setmetatable(own, { __index = look }) end

-- --- Roofs and walls

local function tile(x, y, size, color, look)
  local right, foot = x + 27 * size - 1, y + 23 * size
  local form = trace("M# #H#V#Q# # # #Q# # # #Z", x, y - 14 * size, right, foot - 12 * size, right, foot + 2 * size,
    x + 13 * size, foot + 3 * size, x, foot + 2 * size, x, foot - 12 * size)
  return behind(form, look.roofEdge, -1.5, 4, ' opacity="0.55"') .. flat(form, color) ..
    line(trace("M# #Q# # # #", x + 5 * size, foot - 4 * size, x + 13 * size, foot + size, x + 21 * size,
      foot - 4 * size), "#FFFFFF", 2.2, { opacity = look.gleam })
end

-- Rows of round tiles inside a path; the lower ones are below the upper ones. In old roofs some have `fallen`.
function house.tiles(path, left, top, right, bottom, look, seed, size)
  size = size or 1
  local chance, drawn, wide, high = dice(seed), {}, 27 * size, 23 * size
  for row = math.ceil((bottom - top) / high), 0, -1 do
    for i = 0, math.ceil((right - left) / wide) + 1 do
      local color = look.tiles[math.floor(chance(1, #look.tiles + 0.99))]
      if look.fallen and chance(0, 1) < 0.1 then color = look.fallen end
      drawn[#drawn + 1] = tile(left - 14 * size + (i + row % 2 / 2) * wide, top + row * high, size, color, look)
    end
  end
  return cut(path, table.concat(drawn))
end

-- A complete tiled roof; `box` is its left, top, right and bottom
function house.roof(path, box, look, seed, size)
  local left, top, right, bottom = table.unpack(box)
  return behind(path, look.roofEdge, -1, 8) .. house.tiles(path, left, top, right, bottom, look, seed, size) ..
    rounding(path, { depth = 14, dark = 0.45, bright = 0.5, shade = look.roofShade })
end

-- A hole in an old roof, with a beam behind it
function house.hole(x, y, rx, ry, seed, dark)
  local path = pebble(x, y, rx, ry, 0.3, seed, 8)
  return flat(path, dark or "#3B3029") .. cut(path, line(trace("M# # # #", x - 40, y - 6, x + 40, y + 4), "#8C7458", 6))
end

-- A wall with the shadow of the eaves
function house.wall(path, fill, eaves)
  return solid(path, fill, { depth = 12, dark = 0.3 }) .. cut(path, blur(7, line(eaves, "#7A4A22", 36), 0.45))
end

-- An old board with two nails, `w` long, around its centre
function house.board(x, y, w, turn, wide)
  local half, thick = w / 2, (wide or 14) / 2
  return at(x, y, solid(trace("M# #H#V#H#Z", -half, -thick, half, thick, -half), "#B49B78 #8F7757", { depth = 4 }) ..
    disc(thick - half, 0, thick * 0.3, "#4F4238") .. disc(half - thick, 0, thick * 0.3, "#4F4238"), 1, turn)
end

-- --- Openings. Origin: centre of the lower edge.

-- The outline of an opening with a round arch, enlarged by `more`; `bow` is the y at which the arch begins
local function arch(x, y, w, h, bow, more)
  local left, right, top, spring = x - w / 2 - more, x + w / 2 + more, y - h - more, y - h + bow
  return trace("M# #V#Q# # # #Q# # # #V#Z", left, y, spring, left, top, x, top, right, top, right, spring, y)
end

function house.window(x, y, w, h, look)
  local hole = arch(x, y, w, h, w * 0.3, 0)
  local gleam = trace("M# #L# #H#L# #Z", x + w * 0.1, y, x + w * 0.7, y - h, x + w, x + w * 0.42, y)
  local bars = trace("M# #V#M# #H#", x, y, y - h, x - w / 2, y - h * 0.46, x + w / 2)
  return solid(arch(x, y + 7, w, h + 7, w * 0.3 + 7, 7), look.trim, { depth = 4 }) ..
    flat(hole, look.pane, "", { 0.9, 0, 0.2, 1 }) ..
    (look.isOld and "" or cut(hole, flat(gleam, "#FFFFFF", 'opacity="0.5"'))) .. line(bars, look.bars, 4.5) ..
    (look.isOld and house.board(x, y - h * 0.3, w * 1.5, -10) .. house.board(x, y - h * 0.7, w * 1.45, 8) or "")
end

-- A door with a step in front. An old one is boarded up.
function house.door(x, y, w, h, look)
  local drawn = solid(arch(x, y, w, h, w * 0.5, 9), look.trim, { depth = 5 }) ..
    solid(arch(x, y, w, h, w * 0.5, 0), look.door, { depth = 7, shade = "#123F5C" }) ..
    each({ -0.18, 0.18 }, function(side)
      return line(trace("M# #V#", x + w * side, y - h * 0.94, y - 2), "#123F5C", 2.4, { opacity = 0.3 })
    end)
  if look.isOld then
    return drawn .. house.board(x, y - h * 0.66, w * 1.6, 13, 15) .. house.board(x, y - h * 0.28, w * 1.55, -9, 15)
  end
  return drawn .. disc(x, y - h * 0.64, w * 0.18, "#FFFFFF") .. disc(x, y - h * 0.64, w * 0.12, "#FFF3B0 #FFD65C") ..
    ball(x + w * 0.34, y - h * 0.36, 4.5, 4.5, colors.brass) ..
    solid(trace("M# #H#V#H#Z", x - w * 0.86, y, x + w * 0.86, y + 14, x - w * 0.86), "#FFF6E4 #E9D7BC #C9B08C",
      { depth = 4 })
end

-- A window box with flowers in several colours
function house.flowerBox(x, y, w, flowers)
  return solid(trace("M# #H#L# # # #Z", x - w / 2, y, x + w / 2, x + w / 2 - 4, y + 17, x - w / 2 + 4, y + 17),
    colors.wood, { depth = 3, bright = 0.3 }) .. leaves({ { x, y - 3, w / 2, 8 } }, "green", 5, 7) ..
    steps(6, function(i)
      return ball(x + (i - 2.5) * w / 6, y - 7 - i % 2 * 6, 6, 6, flowers[i % #flowers + 1])
    end)
end

return house
