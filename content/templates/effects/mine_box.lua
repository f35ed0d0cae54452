-- The prize box of the mine. C++ looks up its clips by name: it rattles, jumps to give an item, and bursts when empty.
local sprite = "mine_finds:prize_box_1"

local function figure(name, parts)
  return skeleton{ "prize_box_1_" .. name, size = 96, picture{ "ground", sprite = "ground", y = -38 },
    picture{ "flash", sprite = "glow", size = 160, tint = "#FFF3A6", hidden = name == "idle" },
    picture{ "box", sprite = sprite, size = 84, y = 2, pivot = { 0.5, 0.08 } }, parts }
end

local function stars(count, delay)
  return particles{ sprites = { "star", "spark" }, colors = { "#FFD65C", "#FFFFFF", "#CBA6F7" }, count = count,
    delay = delay,
    life = { 0.4, 0.7 }, speed = { 180, 340 }, angle = { 20, 160 }, size = { 12, 26 }, gravity = -420, drag = 2,
    spin = { -200, 200 }, scale = { { 0, 1 }, { 1, 0, "inQuad" } } }
end

return {
  figure("idle", clip{ "idle", seconds = 6, loop = true, box = {
    turn = { { 0, 0 }, { 0.08, 3.5, "inOutSine" }, { 0.2, -3.5, "inOutSine" }, { 0.32, 2.5, "inOutSine" },
      { 0.44, -1.5, "inOutSine" }, { 0.54, 0, "inOutSine" } },
    scaleY = { { 0, 1 }, { 0.14, 1.03, "outQuad" }, { 0.54, 1, "inOutSine" } } } }),

  figure("open", { stars(8, 0.12), clip{ "start", seconds = 0.5,
    box = { sprite = { { 0, sprite }, { 0.1, sprite .. "_open" }, { 0.42, sprite } },
      scaleY = { { 0, 1 }, { 0.08, 0.82, "outQuad" }, { 0.2, 1.12, "outQuad" }, { 0.34, 0.95, "inOutSine" },
        { 0.5, 1, "inOutSine" } },
      scaleX = { { 0, 1 }, { 0.08, 1.1, "outQuad" }, { 0.2, 0.94, "outQuad" }, { 0.5, 1, "inOutSine" } } },
    flash = { scale = { { 0.08, 0.4 }, { 0.24, 1, "outQuad" } },
      alpha = { { 0, 0 }, { 0.08, 0 }, { 0.16, 0.8 }, { 0.46, 0, "inOutSine" } } } } }),

  figure("disappear", { stars(16, 0.22), clip{ "start", seconds = 0.6,
    box = { sprite = { { 0, sprite .. "_open" } },
      scale = { { 0, 1 }, { 0.18, 1.16, "outQuad" }, { 0.36, 0, "inBack" } }, turn = { { 0, 0 }, { 0.36, 8 } } },
    ground = { alpha = { { 0.18, 1 }, { 0.36, 0 } } },
    flash = { scale = { { 0.14, 0.4 }, { 0.36, 1.1, "outQuad" } },
      alpha = { { 0, 0 }, { 0.14, 0 }, { 0.28, 0.95 }, { 0.6, 0, "inOutSine" } } } } }),
}
