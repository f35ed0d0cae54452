-- Animated widgets.

-- Named parts and clips that animate them. The first clip starts when the object becomes active.
widget("skeleton", {}, function() return object{} end)

-- Emits `count` particles at once, or `rate` per second. Ranges are one number or { min, max }. `scale` and `alpha` are
-- keyframes over the life of a particle, from 0 to 1. Particles take the pictures and colours in turn.
widget("particles", {
  sprites = a.list{ "dot" }, colors = a.list{ "#FFFFFF" }, count = 0, rate = 0, delay = 0, seconds = 0, loop = false,
  life = a.range{ 0.4, 0.6 }, speed = a.range(0), angle = a.range{ 0, 360 }, size = a.range(16), spin = a.range(0),
  gravity = 0, drag = 0, area = a.pair{ 0, 0 }, scale = a.keys(), alpha = a.keys(),
}, function(p)
  local function range(value) return type(value) == "table" and value or { value, value } end
  return box{ Particles{
    sprites = frames_named(p.sprites), colors = p.colors, count = p.count, rate = p.rate, delay = p.delay,
    seconds = p.seconds, loop = p.loop, life = range(p.life), speed = range(p.speed), angle = range(p.angle),
    size = range(p.size), spin = range(p.spin), gravity = p.gravity, drag = p.drag, area = p.area,
    scale = key_frames(p.scale), alpha = key_frames(p.alpha),
  } }
end)
