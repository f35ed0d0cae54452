-- Drawing functions for rock: boulders lit from the upper right. Without SVG filters, since there are hundreds of them.
local cos, sin, pi = math.cos, math.sin, math.pi

local rock = {}

-- A polygon with rounded corners
function rock.round(list, radius)
  local count = #list
  return each(list, function(b, i)
    local function toward(to)
      local dx, dy = to[1] - b[1], to[2] - b[2]
      local part = math.min(radius / math.sqrt(dx * dx + dy * dy), 0.48)
      return b[1] + dx * part, b[2] + dy * part
    end
    local x1, y1 = toward(list[(i - 2) % count + 1])
    local x2, y2 = toward(list[i % count + 1])
    return trace(i == 1 and "M# #Q# # # #" or "L# #Q# # # #", x1, y1, b[1], b[2], x2, y2)
  end) .. "Z"
end

-- The corners of a boulder's outline and of its flat top. Nearly a rounded square, to fill its cell.
local function corners(x, y, rx, ry, seed, count)
  local chance, outer, top = dice(seed * 3 + 1), {}, {}
  local from = chance(0, 1)
  for i = 1, count do
    local angle = 2 * pi * (i + from + chance(-0.2, 0.2)) / count
    local c, s = cos(angle), sin(angle)
    local square = 1 / math.max(math.abs(c), math.abs(s)) ^ 0.42
    local far, near = (1.04 + chance(-0.07, 0.07)) * square, (0.56 + chance(-0.06, 0.06)) * square
    outer[i] = { x + rx * c * far, y + ry * s * far }
    top[i] = { x + rx * (0.05 + c * near), y + ry * (s * near - 0.13) }
  end
  return outer, top
end

-- A boulder with `count` corners, 7 by default. `colors` contains `rock` and `foot`, as in skins.lua.
function rock.boulder(x, y, rx, ry, colors, seed, count)
  count = count or 7
  local outer, top = corners(x, y, rx, ry, seed, count)
  local path = rock.round(outer, rx * 0.26)
  local sides = each(outer, function(a, i)
    local j = i % count + 1
    local b = outer[j]
    local dx, dy = ((a[1] + b[1]) / 2 - x) / rx, ((a[2] + b[2]) / 2 - y) / ry
    local light = 0.42 + 0.36 * (0.55 * dx - 0.85 * dy) / math.sqrt(dx * dx + dy * dy)
    return shape(trace("M# #L# #L# #L# #Z", a[1], a[2], b[1], b[2], top[j][1], top[j][2], top[i][1], top[i][2]),
      tone(colors.rock, light), { more = 'stroke="' .. tone(colors.rock, light) .. '" stroke-width="1.5"' })
  end)
  return behind(path, colors.foot, -3, rx * 0.2) .. cut(path, sides ..
    flat(rock.round(top, 0.1), tone(colors.rock, 0.56)) .. flat(rock.round(top, rx * 0.2),
      tone(colors.rock, 0.86) .. " " .. tone(colors.rock, 0.62), "", { 0.85, 0, 0.2, 1 }))
end

-- Colours for boulders in the dark; `from` and `to` are the range of the rock's colours.
function rock.dimmed(colors, from, to)
  local part = {}
  for i = 0, 4 do part[i + 1] = tone(colors.rock, from + (to - from) * i / 4) end
  return { rock = table.concat(part, " "), foot = mix(colors.foot, "#000000", 0.25) }
end

-- Boulders { x, y, half the width, half the height }, drawn in this order
function rock.heap(list, colors, seed)
  return each(list, function(one, i)
    return rock.boulder(one[1], one[2], one[3], one[4] or one[3] * 0.9, colors, seed + i * 7)
  end)
end

return rock
