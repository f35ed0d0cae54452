-- Animations in restored gardens, by garden and picture: particles in the picture, or movements of the picture itself.
local function petals(area, colors, x, y)
  return { inside = particles{ sprites = { "leaf" }, colors = colors, loop = true, rate = 0.7, seconds = 4, life = { 4, 6 },
    speed = { 14, 40 }, angle = { 215, 300 }, gravity = -9, size = { 12, 18 }, spin = { -70, 70 }, area = area, x = x,
    y = y, alpha = { { 0, 0 }, { 0.1, 1 }, { 0.8, 1 }, { 1, 0 } } } }
end

local function drops(x, y)
  return { inside = particles{ sprites = { "dot" }, colors = { "#FFFFFF", "#D5F6FF" }, loop = true, rate = 16, seconds = 3,
    life = { 0.6, 0.8 }, speed = { 90, 150 }, angle = { 65, 115 }, gravity = -420, size = { 4, 8 }, area = { 10, 2 },
    x = x, y = y, alpha = { { 0, 0 }, { 0.15, 0.9 }, { 0.7, 0.8 }, { 1, 0 } } } }
end

local function smoke(x, y)
  return { inside = particles{ sprites = { "glow" }, colors = { "#FFFFFF" }, loop = true, rate = 1.1, seconds = 4, life = { 4, 5 },
    speed = { 26, 38 }, angle = { 50, 66 }, size = { 50, 76 }, area = { 6, 2 }, x = x, y = y,
    scale = { { 0, 0.35 }, { 1, 1.5 } }, alpha = { { 0, 0 }, { 0.15, 0.34 }, { 1, 0 } } } }
end

-- Moves the picture itself around its pivot.
local function moves(seconds, tracks, pivot)
  return { pivot = pivot or { 0.5, 0.5 }, seconds = seconds, tracks = tracks }
end
local function there_and_back(seconds, least, most)
  return { { 0, least }, { seconds / 2, most, "inOutSine" }, { seconds, least, "inOutSine" } }
end

return {
  cottage = { smoke = smoke(-46, -74), tree = petals({ 260, 60 }, { "#FFC9DA", "#FFE3EC" }, 20, 30),
    fountain = drops(-24, 130), swing = moves(3.4, { turn = there_and_back(3.4, -3, 3) }, { 0.503, 0.978 }) },
  orchard = { sails = moves(40, { turn = { { 0, 0 }, { 40, -360 } } }),
    apples = petals({ 260, 60 }, { "#8ED45B", "#C7EE8C" }, 0, 30) },
  harbour = { beam = moves(5, { alpha = there_and_back(5, 0.55, 1) }),
    boats = moves(4, { turn = there_and_back(4, -1, 1) }, { 0.507, 0.367 }) },
  lake = { willow = petals({ 240, 60 }, { "#A6DC6A", "#D4F09A" }, 0, 0) },
  square = { smoke = smoke(-40, -70), balloons = moves(5, { turn = there_and_back(5, -0.8, 0.8) }, { 0.5, 0 }) },
  castle = { fountain = drops(0, 100) },
}
