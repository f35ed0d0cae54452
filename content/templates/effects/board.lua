-- Effects in the middle of a cell of the board. Each plays once when it becomes active.
local effects = include "parts/cell_effects"

return {
  effects.merge "merge_item", effects.drop "drop_item",

  -- The bubble around an item: it floats and wobbles.
  skeleton{ "bubble_idle", size = 96,
    picture{ "ball", sprite = "bubble" },
    clip{ "idle", seconds = 3.2, loop = true, ball = {
      scaleX = { { 0, 1 }, { 0.8, 1.035, "inOutSine" }, { 1.6, 1, "inOutSine" }, { 2.4, 0.975, "inOutSine" },
        { 3.2, 1, "inOutSine" } },
      scaleY = { { 0, 1 }, { 0.8, 0.97, "inOutSine" }, { 1.6, 1, "inOutSine" }, { 2.4, 1.03, "inOutSine" },
        { 3.2, 1, "inOutSine" } },
      y = { { 0, 0 }, { 1.6, 2.5, "inOutSine" }, { 3.2, 0, "inOutSine" } },
      turn = { { 0, 0 }, { 0.8, -4, "inOutSine" }, { 2.4, 4, "inOutSine" }, { 3.2, 0, "inOutSine" } } } } },

  skeleton{ "bubble_explosion", size = 96,
    picture{ "ball", sprite = "bubble" }, picture{ "ring", sprite = "ring", size = 90, tint = "#BFEFFF" },
    particles{ sprites = { "dot" }, colors = { "#9BE3FF", "#FFFFFF" }, delay = 0.08, count = 16, life = { 0.3, 0.55 },
      speed = { 260, 440 }, gravity = -500,
      size = { 7, 15 }, drag = 3, scale = { { 0, 1 }, { 0.6, 0.9 }, { 1, 0.2 } },
      alpha = { { 0, 1 }, { 0.6, 1 }, { 1, 0 } } },
    clip{ "start", seconds = 0.6,
      ball = { scale = { { 0, 1 }, { 0.05, 0.94, "outSine" }, { 0.12, 1.28, "outQuad" } },
        alpha = { { 0.08, 1 }, { 0.14, 0 } } },
      ring = { scale = { { 0.08, 0.9 }, { 0.32, 1.45, "outCubic" } },
        alpha = { { 0.07, 0 }, { 0.1, 0.9 }, { 0.32, 0 } } } } },

  -- A merge with an item in a web tears the web.
  skeleton{ "web_open_anim", size = 96,
    picture{ "web", sprite = "web" },
    particles{ sprites = { "leaf" }, colors = { "#FFFFFF", "#F6E2B8" }, delay = 0.1, count = 16, life = { 0.35, 0.6 },
      speed = { 180, 380 }, size = { 10, 22 }, spin = { -500, 500 }, gravity = -420, drag = 3,
      scale = { { 0, 1 }, { 0.6, 0.8 }, { 1, 0 } } },
    clip{ "start", seconds = 0.7, web = {
      scale = { { 0.1, 1 }, { 0.3, 1.25, "outCubic" } },
      alpha = { { 0, 0 }, { 0.09, 0 }, { 0.1, 1 }, { 0.3, 0 } } } } },

  -- A closed cell opens: the parcel trembles, swells and bursts into scraps.
  skeleton{ "blocker1_open_anim", size = 96,
    picture{ "parcel", sprite = "closed" }, picture{ "flash", sprite = "glow", size = 140, tint = "#FFF3A6" },
    particles{ sprites = { "leaf", "dot" }, colors = { "#E3B57D", "#F6DFB4", "#8ED45B", "#CB935A" }, delay = 0.3,
      count = 18, life = { 0.45, 0.8 },
      speed = { 150, 330 }, size = { 10, 22 }, spin = { -420, 420 }, gravity = -620, drag = 2,
      scale = { { 0, 1 }, { 0.7, 0.9 }, { 1, 0 } } },
    clip{ "start", seconds = 1.1,
      parcel = { turn = { { 0, 0 }, { 0.05, 4, "inOutSine" }, { 0.1, -5, "inOutSine" }, { 0.16, 5, "inOutSine" },
        { 0.22, -4, "inOutSine" }, { 0.28, 0, "inOutSine" } },
        scale = { { 0, 1 }, { 0.22, 0.92, "inOutSine" }, { 0.36, 1.2, "outQuad" } },
        alpha = { { 0.29, 1 }, { 0.37, 0 } } },
      flash = { scale = { { 0.26, 0.4 }, { 0.44, 1.1, "outQuad" } },
        alpha = { { 0.26, 0 }, { 0.34, 0.95 }, { 0.62, 0, "inOutSine" } } } } },
}
