-- Effects that every cell plays often, so each cell has its own copies.
local effects = {}

-- A merge: a flash, an expanding ring, and stars that slow down.
function effects.merge(name)
  return skeleton{ name, size = 96,
    picture{ "flash", sprite = "glow", size = 150, tint = "#FFF3A6" },
    picture{ "core", sprite = "glow", size = 92 },  -- white, so that it is visible on sand too
    picture{ "ring", sprite = "ring", size = 96 },
    particles{ sprites = { "spark", "star", "dot" }, colors = { "#FFD65C", "#FFFFFF", "#FFB52E", "#FFF3A6" },
      count = 14, life = { 0.4, 0.7 }, speed = { 300, 560 }, size = { 13, 28 },
      spin = { -200, 200 }, drag = 4.5, gravity = -160, scale = { { 0, 0.4 }, { 0.15, 1, "outQuad" },
        { 1, 0, "inQuad" } } },
    clip{ "start", seconds = 0.7,
      flash = { scale = { { 0, 0.3 }, { 0.14, 1, "outQuad" }, { 0.4, 1.15 } },
        alpha = { { 0, 0 }, { 0.05, 1 }, { 0.11, 0.95 }, { 0.26, 0, "outQuad" } } },
      core = { scale = { { 0, 0.7 }, { 0.1, 1.15, "outQuad" } },
        alpha = { { 0, 1 }, { 0.12, 1 }, { 0.24, 0, "outQuad" } } },
      ring = { scale = { { 0, 0.35 }, { 0.38, 1.5, "outCubic" } },
        alpha = { { 0, 0 }, { 0.04, 0.95 }, { 0.16, 0.8 }, { 0.38, 0 } } } } }
end

-- An item has landed: dust on both sides.
function effects.drop(name)
  local function dust(x, least, most)
    return particles{ x = x, y = -36, sprites = { "puff" }, colors = { "#FFF6DC", "#F6E2B8" }, count = 4,
      life = { 0.3, 0.5 }, speed = { 70, 150 }, angle = { least, most },
      area = { 12, 4 }, size = { 16, 28 }, drag = 5, scale = { { 0, 0.5 }, { 0.4, 1, "outQuad" }, { 1, 1.2 } },
      alpha = { { 0, 0.8 }, { 0.4, 0.6 }, { 1, 0 } } }
  end
  return skeleton{ name, size = 96, dust(-26, 150, 184), dust(26, -4, 30), clip{ "start", seconds = 0.5 } }
end

return effects
