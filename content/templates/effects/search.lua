-- Effects of hidden-object scenes. The hint plays twice.
local hint = include "parts/search_hint"

-- Below a found object, before it flies to the panel.
local function found()
  return skeleton{ "search_found", size = 160, picture{ "flash", sprite = "glow", size = 170, tint = "#FFF3A0" },
    picture{ "ring", sprite = "ring", size = 120 },
    particles{ sprites = { "spark", "star" }, colors = { "#FFD65C", "#FFFFFF" }, count = 10, life = { 0.35, 0.6 },
      speed = { 120, 240 }, size = { 12, 22 }, drag = 2, scale = { { 0, 1 }, { 1, 0, "inQuad" } } },
    clip{ "start", seconds = 0.6,
      flash = { scale = { { 0, 0.4 }, { 0.15, 1, "outQuad" } }, alpha = { { 0, 0.9 }, { 0.6, 0, "inOutSine" } } },
      ring = { scale = { { 0, 0.4 }, { 0.45, 1.3, "outQuad" } }, alpha = { { 0.1, 1 }, { 0.45, 0 } } } } }
end

-- A tap that hits nothing: a small ring that shakes its head.
local function miss()
  return skeleton{ "search_miss", size = 90, picture{ "ring", sprite = "ring", size = 74, tint = "#F2654AE0" },
    clip{ "start", seconds = 0.4,
      ring = { scale = { { 0, 0.3 }, { 0.12, 1, "outQuad" }, { 0.4, 0.8, "inQuad" } },
        x = { { 0.1, 0 }, { 0.16, -7 }, { 0.22, 7 }, { 0.28, -5 }, { 0.34, 0 } },
        alpha = { { 0.2, 1 }, { 0.4, 0 } } } } }
end

return { hint(), found(), miss() }
