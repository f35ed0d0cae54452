-- Drawing functions for equipment in the mine: beams, lamps, wheels, rivets, ropes, and the colours of metals.
local tools = {
  iron = "#8B97B8 #56618A #343B63", gold = "#FFF0C8 #FFCB4F #D98A1E", coral = "#FF9A76 #EE6A45 #B53D24",
  blue = "#7FD0F2 #3B95CE #1B5C98", wood = "#F2B878 #C9803F #8C4F24", teal = "#8FF0DC #35BFAE #147C7C",
  cream = "#FFFDF0 #F6E6C8 #CFB088", leaf = "#B9E86A #5DB24A #2B7A44", bone = "#FFFFFF #F8ECD4 #CDAB80",
}

-- The colour of the shading, by metal
local shades = {
  iron = "#1E2148", gold = "#7A3F0C", coral = "#5E1A1E", blue = "#0C2C5A", wood = "#4A2410", teal = "#083F48",
  cream = "#7A5A3A", leaf = "#0F4030", bone = "#7A4A2A",
}

-- A rounded shape made of a metal. `o` as in solid().
function tools.form(path, metal, depth, o)
  o = o or {}
  o.depth, o.shade = depth or 6, o.shade or shades[metal]
  return solid(path, tools[metal], o)
end

-- The path of a rectangle with rounded corners
function tools.box(x, y, w, h, r)
  r = r or 5
  return trace("M# #H#Q# # # #V#Q# # # #H#Q# # # #V#Q# # # #Z", x + r, y, x + w - r, x + w, y, x + w, y + r, y + h - r,
    x + w, y + h, x + w - r, y + h, x + r, x, y + h, x, y + h - r, y + r, x, y, x + r, y)
end

function tools.plate(x, y, w, h, metal, r, o)
  return tools.form(tools.box(x, y, w, h, r), metal, math.min(w, h) * 0.22 + 1, o)
end

-- The shadow of an object on its cells, at `y` for low objects
function tools.shadow(w, y)
  return oval(-4, y or 83, w, y and 16 or 27, "#3A1E18", { opacity = 0.42, blur = 4 })
end

-- A beam between two points
function tools.beam(x1, y1, x2, y2, wide, seed)
  local long, turn = math.sqrt((x2 - x1) ^ 2 + (y2 - y1) ^ 2), math.deg(math.atan(y2 - y1, x2 - x1))
  local half, chance = wide / 2, dice(seed or 1)
  local grain = each(4, function(i)
    return trace("M# #h#", chance(6, long * 0.6), -half + i * wide / 5, chance(20, long * 0.36))
  end)
  local path = trace("M2 #H#Q# 0 # #H2Q-3 0 2 #Z", -half, long - 2, long + 3, long - 2, half, -half)
  return at(x1, y1, tools.form(path, "wood", wide * 0.26, { way = { 0.4, 0, 0.4, 1 },
    inside = line(grain, "#7A4522", 2, { opacity = 0.5 }) }), 1, turn)
end

function tools.rivet(x, y, r)
  return disc(x, y + 1, r, "#2A2150", { opacity = 0.5 }) .. ball(x, y, r, r, "#FFF3D8 #C9B8D8 #776BA0")
end

function tools.wheel(x, y, r)
  local spokes = steps(5, function(i)
    local angle = math.pi * 0.4 * i + 0.3
    return trace("M# #L# #", x, y, x + r * 0.74 * math.cos(angle), y + r * 0.74 * math.sin(angle))
  end)
  return disc(x - 1, y + 3, r, "#2A1B2E") .. disc(x, y, r, "#A9A6C9 #5B5888") ..
    disc(x, y, r * 0.72, "#3A3560 #4E4878") .. line(spokes, "#A9A6C9", r * 0.16) ..
    disc(x, y, r * 0.28, "#FFE58A #F0A02A") .. line(trace("M# #A# # 0 0 1 # #", x - r * 0.6, y - r * 0.62, r * 0.86,
      r * 0.86, x + r * 0.5, y - r * 0.7), "#FFFFFF", r * 0.1, { opacity = 0.55 })
end

-- A lamp on its foot, or on a cord with the length `hangs`. Its glass is the brightest part of a picture. `light` is
-- the size of its glow, 1 by default.
function tools.lamp(x, y, size, hangs, light)
  light = light or 1
  return at(x, y, spot(0, 4, 120 * light, 116 * light, "#FFC560", 0.5) ..
    spot(0, 4, 56 * math.min(1, light * 1.4), 54 * math.min(1, light * 1.4), "#FFF1B8", 0.75) ..
      (hangs and line("M0 " .. -hangs .. "V-34", "#4A3326", 3.4) or "") ..
    line("M-13 -18Q-13 -36 0 -36Q13 -36 13 -18", "#4A3326", 3.6) ..
    solid("M-15 -14Q-22 6 -13 22H13Q22 6 15 -14Z", "#FFFEE8 #FFE68A #FFB83A",
      { depth = 4, shade = "#E27A12", dark = 0.4 }) ..
    flat("M0 -8Q11 6 0 17Q-11 6 0 -8Z", "#FFFFFF #FFF3B0") .. tools.form("M-17 -20H17L12 -12H-12Z", "iron", 3) ..
    tools.form("M-15 20H15L18 30H-18Z", "iron", 3), size)
end

-- A twisted rope along a path
function tools.rope(path, wide)
  return line(path, "#7A4A22", wide + 2) .. line(path, "#E0A968", wide) ..
    line(path, "#FFE3B0", wide * 0.5, { more = trace('stroke-dasharray="# #"', wide * 0.5, wide * 0.9) })
end

-- A fire with its foot at (x, y)
function tools.fire(x, y, size)
  return at(x, y, spot(0, -30, 80, 76, "#FFB43A", 0.6) .. emoji("1f525", 0, -32, 74), size)
end

return tools
