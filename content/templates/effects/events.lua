-- Effects of live events. Each plays once when it becomes active; the currency has its trail as long as it flies.
local function burst(colors, count)
  return particles{ sprites = { "star", "spark", "leaf" }, colors = colors, count = count, life = { 0.45, 0.8 },
    speed = { 140, 320 }, size = { 14, 26 }, spin = { -260, 260 }, gravity = -420, drag = 2,
    scale = { { 0, 1 }, { 0.7, 0.9 }, { 1, 0 } } }
end

return {
  -- A blossom that flies from an order to the button of the Blossom Festival.
  box{ "event_blossom", size = 62,
    particles{ sprites = { "spark", "dot" }, colors = { "#FFF3A6", "#FFFFFF" }, loop = true, rate = 34, seconds = 1,
      life = { 0.3, 0.5 }, size = { 10, 20 }, area = { 66, 66 }, scale = { { 0, 1 }, { 1, 0 } } },
    picture{ "image", sprite = "icons:blossom", fill = 0 } },

  -- Plays on the number of a reached reward when the progress bar of a pass is full.
  skeleton{ "pass_step", size = 56,
    picture{ "flash", sprite = "glow", size = 170, tint = "#E6D2FF" }, picture{ "ring", sprite = "ring", size = 110 },
    burst({ "#FFC9DA", "#FFE38A", "#C9A4FF", "#FFFFFF" }, 16),
    clip{ "start", seconds = 0.8,
      flash = { scale = { { 0, 0.3 }, { 0.14, 1, "outQuad" } }, alpha = { { 0, 0.95 }, { 0.5, 0, "inOutSine" } } },
      ring = { scale = { { 0, 0.4 }, { 0.4, 1.35, "outCubic" } }, alpha = { { 0.06, 1 }, { 0.4, 0 } } } } },

  -- Plays on each lock, from the last row to the first, when the pass has been purchased: it swings, opens and falls.
  skeleton{ "pass_opens", size = 50,
    picture{ "flash", sprite = "glow", size = 130, tint = "#FFF3A6" },
    picture{ "lock", sprite = "icons:lock", size = 50, pivot = { 0.5, 0.9 } }, burst({ "#FFD65C", "#FFFFFF" }, 8),
    clip{ "start", seconds = 0.8,
      flash = { scale = { { 0.2, 0.3 }, { 0.34, 1, "outQuad" } },
        alpha = { { 0.18, 0 }, { 0.24, 0.9 }, { 0.6, 0, "inOutSine" } } },
      lock = { turn = { { 0, 0 }, { 0.07, 14, "inOutSine" }, { 0.15, -14, "inOutSine" }, { 0.24, 24, "inOutSine" },
        { 0.6, 70, "inQuad" } }, y = { { 0.2, 0 }, { 0.28, 12, "outQuad" }, { 0.6, -90, "inQuad" } },
        alpha = { { 0.42, 1 }, { 0.6, 0 } } } } },
}
