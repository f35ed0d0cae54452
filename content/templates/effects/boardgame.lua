-- Effects in the middle of a field of the picnic game. Each plays once when it becomes active.

-- A ring and stars in the colour of the field
local function win(name, ring, colors, count)
  return skeleton{ name, size = 106, picture{ "flash", sprite = "glow", size = 200, tint = colors[1] },
    picture{ "ring", sprite = "ring", size = 120, tint = ring },
    particles{ sprites = { "star", "spark", "dot" }, colors = colors, count = count, delay = 0.05, life = { 0.45, 0.8 },
      speed = { 200, 400 }, size = { 12, 26 }, spin = { -260, 260 }, gravity = -460, drag = 2.4,
      scale = { { 0, 1 }, { 0.7, 0.8 }, { 1, 0 } } },
    clip{ "start", seconds = 0.9,
      ring = { scale = { { 0, 0.5 }, { 0.4, 1.5, "outCubic" } }, alpha = { { 0, 0.9 }, { 0.4, 0, "inQuad" } } },
      flash = { scale = { { 0, 0.4 }, { 0.2, 1, "outQuad" } },
        alpha = { { 0, 0 }, { 0.1, 0.85 }, { 0.5, 0, "inOutSine" } } } } }
end

return {
  -- The player's figure steps on a field.
  skeleton{ "boardgame_step", size = 106, picture{ "ground", sprite = "ground", y = -30 },
    particles{ sprites = { "puff" }, colors = { "#FFF6E1" }, count = 6, life = { 0.25, 0.4 }, speed = { 70, 130 },
      angle = { 0, 180 }, size = { 14, 24 }, drag = 4, y = -30, alpha = { { 0, 0.8 }, { 1, 0 } } },
    clip{ "start", seconds = 0.4, ground = { scale = { { 0, 1.5 }, { 0.2, 1, "outQuad" } },
      alpha = { { 0, 0.6 }, { 0.4, 0, "inQuad" } } } } },

  win("boardgame_points", "#D8FFF6", { "#FFF3A6", "#FF9A2E", "#8ED45B", "#FFFFFF" }, 16),
  win("boardgame_prize", "#FFF3A6", { "#FFF3A6", "#FFD65C", "#FFFFFF", "#FF8FA8" }, 22),
  win("boardgame_free", "#E6FFC2", { "#E6FFC2", "#8ED45B", "#FFFFFF" }, 16),
  -- Also plays on every field with a reward when the "×2" appears there
  win("boardgame_double", "#E9DCFF", { "#E9DCFF", "#B488EE", "#FFFFFF" }, 12),
}
