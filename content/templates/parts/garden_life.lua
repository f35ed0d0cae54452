-- What moves by itself in restored parts, by garden and picture: it appears with them.
local function petals(area, colors, x, y)
  return particles{ sprites = { "leaf" }, colors = colors, loop = true, rate = 0.7, seconds = 4, life = { 4, 6 },
    speed = { 14, 40 }, angle = { 215, 300 }, gravity = -9, size = { 12, 18 }, spin = { -70, 70 }, area = area, x = x,
    y = y, alpha = { { 0, 0 }, { 0.1, 1 }, { 0.8, 1 }, { 1, 0 } } }
end

local function drops(x, y)
  return particles{ sprites = { "dot" }, colors = { "#FFFFFF", "#D5F6FF" }, loop = true, rate = 16, seconds = 3,
    life = { 0.6, 0.8 }, speed = { 90, 150 }, angle = { 65, 115 }, gravity = -420, size = { 4, 8 }, area = { 10, 2 },
    x = x, y = y, alpha = { { 0, 0 }, { 0.15, 0.9 }, { 0.7, 0.8 }, { 1, 0 } } }
end

local function smoke(x, y)
  return particles{ sprites = { "glow" }, colors = { "#FFFFFF" }, loop = true, rate = 1.1, seconds = 4, life = { 4, 5 },
    speed = { 26, 38 }, angle = { 50, 66 }, size = { 50, 76 }, area = { 6, 2 }, x = x, y = y,
    scale = { { 0, 0.35 }, { 1, 1.5 } }, alpha = { { 0, 0 }, { 0.15, 0.34 }, { 1, 0 } } }
end

return {
  cottage = { smoke = smoke(-46, -74), tree = petals({ 260, 60 }, { "#FFC9DA", "#FFE3EC" }, 20, 30),
    fountain = drops(-24, 130) },
}
