-- Drawing functions for the sky and its light.
local canvas = require "pictures/garden/canvas"
local cos, sin = math.cos, math.sin

local sky = {}

function sky.cloud(x, y, size, strength, fill)
  return at(x, y, flat("M-52 20A10 10 0 0 1 -52 0H54A10 10 0 0 1 54 20Z" .. circle(-34, 1, 18) .. circle(38, 4, 16) ..
    circle(-10, -13, 27) .. circle(18, -5, 22), fill or "#FFFFFF #FFFFFF #DDF0FB", 'opacity="' .. strength .. '"',
    { 0.6, 0, 0.45, 1 }), size)
end

-- { x, y, size, strength } each
function sky.clouds(list, fill)
  return each(list, function(one) return sky.cloud(one[1], one[2], one[3], one[4], fill) end)
end

-- Rays from a point: { direction, width } each, in radians
function sky.rays(x, y, long, list)
  return each(list, function(ray)
    local from, to = ray[1], ray[1] + ray[2]
    return trace("M# #L# # # #Z", x, y, x + long * cos(from), y + long * sin(from), x + long * cos(to),
      y + long * sin(to))
  end)
end

-- Light beams over a whole garden
function sky.beams()
  return sky.rays(760, -120, 1300, { { 1.72, 0.08 }, { 1.93, 0.06 }, { 2.1, 0.12 }, { 2.36, 0.07 }, { 2.56, 0.1 } })
end

-- The sun in the upper right corner with its rays. `color` is the colour of the sky around it.
function sky.sun(color)
  local rays = sky.rays(716, -40, 900, { { 1.72, 0.1 }, { 2.02, 0.07 }, { 2.3, 0.12 }, { 2.66, 0.08 } })
  return spot(710, 0, 600, 460, color, 0.85) .. spot(716, -40, 180, 180, "#FFFFFF", 0.9, 0.25) ..
    blur(9, flat(rays, "#FFFFFF"), 0.2)
end

-- Defines a radial gradient from a colour at a point to transparent at a distance. Shapes refer to it by name:
-- url(#sun)
function sky.fading(name, x, y, far, color)
  return '<radialGradient id="' .. name .. '" gradientUnits="userSpaceOnUse" cx="' .. x .. '" cy="' .. y .. '" r="' ..
    far .. '"><stop offset="0.1" stop-color="' .. color .. '"/><stop offset="1" stop-color="' .. color ..
    '" stop-opacity="0"/></radialGradient>'
end

-- Sunlight over a whole garden: fading rays, optionally with a glow in the corner of the sun
function sky.light(color, strength, glow)
  return sky.fading("sun", 760, -120, 1240, color) .. blur(14, flat(sky.beams(), "url(#sun)"), strength) ..
    (glow and faded(glow, area(canvas.left, canvas.top, canvas.w, 1200, 0, "url(#sun)")) or "")
end

return sky
