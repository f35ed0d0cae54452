-- Boxes of the merge board. C++ looks them up by picture, level and "_idle", "_open" or "_idle_open".
local names = include "parts/boxes"

-- A closed box rattles together with the twinkling of the emitters.
local function idle(name)
  return skeleton{ name .. "_1_idle", size = 96,
    picture{ "ground", sprite = "ground", y = -38 },
    picture{ "box", sprite = "items:" .. name .. "_1", size = 84, y = 2, pivot = { 0.5, 0.08 } },
    clip{ "idle", seconds = 6, loop = true, box = {
      turn = { { 0, 0 }, { 0.08, 3.5, "inOutSine" }, { 0.2, -3.5, "inOutSine" }, { 0.32, 2.5, "inOutSine" },
        { 0.44, -1.5, "inOutSine" }, { 0.54, 0, "inOutSine" } },
      scaleY = { { 0, 1 }, { 0.14, 1.03, "outQuad" }, { 0.54, 1, "inOutSine" } } } } }
end

-- Opens in the middle of a jump.
local function open(name)
  local sprite = "items:" .. name .. "_1"
  return skeleton{ name .. "_1_open", size = 96,
    picture{ "ground", sprite = "ground", y = -38 }, picture{ "flash", sprite = "glow", size = 150, tint = "#FFF3A6" },
    picture{ "box", sprite = sprite, size = 84, y = 2, pivot = { 0.5, 0.08 } },
    particles{ sprites = { "spark", "star" }, colors = { "#FFD65C", "#FFFFFF" }, delay = 0.42, count = 12,
      life = { 0.4, 0.7 }, speed = { 160, 300 },
      angle = { 30, 150 }, size = { 12, 24 }, gravity = -420, drag = 2, scale = { { 0, 1 }, { 1, 0, "inQuad" } } },
    clip{ "start", seconds = 0.9,
      box = {
        scaleY = { { 0, 1 }, { 0.16, 0.8, "outQuad" }, { 0.3, 1.12, "outQuad" }, { 0.5, 0.88, "inQuad" },
          { 0.64, 1.05, "outQuad" }, { 0.8, 1, "inOutSine" } },
        scaleX = { { 0, 1 }, { 0.16, 1.12, "outQuad" }, { 0.3, 0.93, "outQuad" }, { 0.5, 1.1, "inQuad" },
          { 0.64, 0.97, "outQuad" }, { 0.8, 1, "inOutSine" } },
        y = { { 0.16, 0 }, { 0.33, 26, "outQuad" }, { 0.48, 0, "inQuad" } },
        sprite = { { 0, sprite }, { 0.4, sprite .. "_open" } } },
      ground = { scale = { { 0.16, 1 }, { 0.33, 0.7, "outQuad" }, { 0.48, 1, "inQuad" } } },
      flash = { scale = { { 0.4, 0.3 }, { 0.56, 1, "outQuad" } },
        alpha = { { 0.38, 0 }, { 0.46, 0.9 }, { 0.85, 0, "inOutSine" } } } } }
end

-- An open box that isn't empty yet: its content glints.
local function idleOpen(name)
  local function glint(place, x, y, start)
    return picture{ "glint_" .. place, sprite = "star", size = 20, tint = "#FFF3A6", x = x, y = y },
      { scale = { { start, 0 }, { start + 0.3, 1, "outQuad" }, { start + 0.8, 0, "inQuad" } },
        turn = { { start, 0 }, { start + 0.8, 90 } } }
  end
  local left, leftMoves = glint("left", -10, 10, 0)
  local right, rightMoves = glint("right", 9, 16, 0.5)
  return skeleton{ name .. "_1_idle_open", size = 96,
    picture{ "ground", sprite = "ground", y = -38 },
    picture{ "box", sprite = "items:" .. name .. "_1_open", size = 84, y = 2 }, left, right,
    clip{ "idle", seconds = 6, loop = true, glint_left = leftMoves, glint_right = rightMoves } }
end

local all = {}
for _, name in ipairs(names) do
  for _, make in ipairs{ idle, open, idleOpen } do all[#all + 1] = make(name) end
end
return all
