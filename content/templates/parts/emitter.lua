-- An emitter: on a golden cell, with a bolt and a sparkle. All ready ones twinkle together, for one second in every
-- six. Emitters that produce by themselves show their product (`gift`) instead of the bolt.
return function(name, sprite, gift)
  return skeleton{ name, size = 96,
    picture{ "cell", sprite = "cell_gold" },
    picture{ "ground", sprite = "ground", y = -38 },
    picture{ "plant", sprite = sprite, size = 88, y = 2, pivot = { 0.5, 0.1 } },
    box{ "bolt", size = 36, x = 33, y = -31,
      gift and picture{ sprite = gift, fill = 0 } or { picture{ "single", sprite = "icons:energy_icon", fill = 0 },
        picture{ "double", sprite = "icons:energy_icon2", fill = -4, hidden = true } } },
    picture{ "sparkle", sprite = "icons:sparkle", size = 28, x = -33, y = 32 },
    clip{ gift and "idle_no_energy" or "idle", seconds = 6, loop = true,
      plant = {
        scaleY = { { 0, 1 }, { 0.16, 0.94, "inOutSine" }, { 0.4, 1.04, "outQuad" }, { 0.65, 0.99, "inOutSine" },
          { 0.85, 1, "inOutSine" } },
        scaleX = { { 0, 1 }, { 0.16, 1.04, "inOutSine" }, { 0.4, 0.97, "outQuad" }, { 0.65, 1.01, "inOutSine" },
          { 0.85, 1, "inOutSine" } },
      },
      bolt = { scale = { { 0.2, 1 }, { 0.45, 1.25, "outBack" }, { 0.8, 1, "inOutSine" } } },
      sparkle = {
        scale = { { 0, 1 }, { 0.3, 1.35, "outQuad" }, { 0.55, 0.7, "inOutSine" }, { 0.8, 1.2, "outQuad" },
          { 1, 1, "inOutSine" } },
        turn = { { 0, 0 }, { 1, 90, "inOutSine" } },
      },
    },
    -- Plays when it has arrived in a cell, which turns golden.
    clip{ "appear", seconds = 0.3,
      cell = { alpha = { { 0, 0 }, { 0.3, 1 } } },
      bolt = { scale = { { 0, 0 }, { 0.3, 1, "outBack" } } },
      sparkle = { scale = { { 0, 0 }, { 0.3, 1, "outBack" } } },
    },
    -- Plays when it throws out an item.
    clip{ "duck", seconds = 0.45,
      plant = {
        scaleY = { { 0, 0.8 }, { 0.1, 1.14, "outQuad" }, { 0.22, 0.95, "inOutSine" }, { 0.33, 1.02, "inOutSine" },
          { 0.45, 1, "inOutSine" } },
        scaleX = { { 0, 1.14 }, { 0.1, 0.92, "outQuad" }, { 0.22, 1.03, "inOutSine" }, { 0.33, 0.99, "inOutSine" },
          { 0.45, 1, "inOutSine" } },
      },
      bolt = { scale = { { 0, 1.3 }, { 0.3, 1, "inOutSine" } } },
    },
  }
end
