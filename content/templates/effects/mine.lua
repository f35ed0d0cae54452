-- The large objects of the mine. C++ looks them up by picture, level and "_idle", "_open" (an item is taken out, or a
-- barrier opens) or "_disappear" (an emitter is used up).
local things = include "parts/places/mine"

local fading = { { 0, 1 }, { 1, 0, "inQuad" } }

-- Particles that rise from an idle object
local sparks = { sprites = { "spark", "star" }, life = { 0.5, 0.9 }, size = { 10, 20 },
  scale = { { 0, 0 }, { 0.3, 1, "outQuad" }, { 1, 0, "inQuad" } } }
local drops = { sprites = { "dot" }, life = { 0.5, 0.7 }, size = { 5, 9 }, speed = { 30, 70 }, angle = { 60, 120 },
  gravity = -420, alpha = { { 0, 0 }, { 0.15, 0.9 }, { 1, 0 } } }
local embers = { sprites = { "dot" }, life = { 0.8, 1.3 }, size = { 4, 8 }, speed = { 30, 60 }, angle = { 75, 105 },
  alpha = { { 0, 0 }, { 0.2, 1 }, { 1, 0 } } }

-- { particles, colours, rate per second, x, y, area }. `turn` is by how many degrees the object sways, `tip` by how
-- many it tilts when it opens.
local looks = {
  cart = { sparks, { "#FFFFFF", "#C98BFF", "#7FD2FF" }, 1.2, 0, 50, { 130, 50 }, tip = -9 },
  geode = { sparks, { "#FFFFFF", "#F6A8FF" }, 1.4, 0, 0, { 90, 60 } },
  crystals = { sparks, { "#FFFFFF", "#BFFFF0" }, 1.4, 0, 20, { 130, 110 } },
  pump = { drops, { "#FFFFFF", "#9BE8F8" }, 9, -46, -30, { 22, 4 }, tip = 4 },
  mushrooms = { embers, { "#FFF6A0", "#FFFFFF" }, 2, 0, 40, { 150, 40 }, turn = 0.8 },
  hollow_tree = { embers, { "#F6FF9A" }, 2, 0, 10, { 110, 50 }, turn = 0.9 },
  tent = { sparks, { "#FFE9A0" }, 0.6, 0, -50, { 60, 20 }, tip = 3 },
  crane = { sparks, { "#FFE9A0" }, 0.6, 60, -20, { 50, 20 }, turn = 0.9, tip = -6 },
  sea_chest = { sparks, { "#FFFFFF", "#FFD65C" }, 1.6, 0, 20, { 120, 40 } },
  barrel = { drops, { "#9BE8F8", "#FFFFFF" }, 3, 58, -74, { 6, 2 }, tip = 5 },
  fire_bowl = { embers, { "#FFE07A", "#FF9A3C" }, 7, 0, 50, { 90, 30 } },
  sun_fountain = { drops, { "#FFFFFF", "#9BE8F8" }, 12, 0, -30, { 120, 8 } },
}

local function rising(look)
  local all = { colors = look[2], rate = look[3], x = look[4], y = look[5], area = look[6], loop = true, seconds = 4 }
  for key, value in pairs(look[1]) do all[key] = value end
  return particles(all)
end

-- Stars that fly out of an object, and dust around its base
local function stars(colors, delay, height)
  return particles{ sprites = { "spark", "star" }, colors = colors, delay = delay, count = 14, life = { 0.4, 0.7 },
    speed = { 200, 380 }, angle = { 40, 140 }, size = { 14, 28 }, gravity = -460, drag = 2, y = height, scale = fading }
end
local function dust(delay, y, w)
  return particles{ sprites = { "glow" }, colors = { "#FFF3DA", "#E6D0B0" }, delay = delay, count = 16,
    life = { 0.5, 0.9 }, speed = { 60, 170 }, size = { 60, 110 }, area = { w, 30 }, drag = 2.5, y = y,
    scale = { { 0, 0.4 }, { 1, 1.2, "outQuad" } }, alpha = { { 0, 0.8 }, { 1, 0, "inQuad" } } }
end

local function thing(name, w, h)
  return picture{ "thing", sprite = "mine_things:" .. name .. "_1", w = w, h = h, pivot = { 0.5, 0.06 } }
end

-- --- Emitters

-- An idle emitter breathes once in six seconds.
local function idle(name)
  local look = looks[name]
  local turn = look.turn or 0
  return skeleton{ name .. "_1_idle", size = 200, thing(name, 200, 200), rising(look),
    clip{ "idle", seconds = 6, loop = true, thing = {
      scaleY = { { 0, 1 }, { 0.16, 0.97, "inOutSine" }, { 0.42, 1.025, "outQuad" }, { 0.7, 1, "inOutSine" } },
      scaleX = { { 0, 1 }, { 0.16, 1.02, "inOutSine" }, { 0.42, 0.985, "outQuad" }, { 0.7, 1, "inOutSine" } },
      turn = { { 0, 0 }, { 1.5, turn, "inOutSine" }, { 4.5, -turn, "inOutSine" }, { 6, 0, "inOutSine" } } } } }
end

-- An emitter ducks, throws out an item, and settles.
local function open(name)
  local look = looks[name]
  local tip = look.tip or 0
  return skeleton{ name .. "_1_open", size = 200, picture{ "flash", sprite = "glow", size = 300, tint = "#FFF3A6" },
    thing(name, 200, 200), stars(look[2], 0.24, 30),
    clip{ "start", seconds = 0.7,
      thing = {
        turn = { { 0, 0 }, { 0.24, tip, "outQuad" }, { 0.44, -tip * 0.4, "inOutSine" }, { 0.62, 0, "inOutSine" } },
        scaleY = { { 0, 1 }, { 0.14, 0.86, "outQuad" }, { 0.28, 1.1, "outQuad" }, { 0.46, 0.97, "inOutSine" },
          { 0.62, 1, "inOutSine" } },
        scaleX = { { 0, 1 }, { 0.14, 1.08, "outQuad" }, { 0.28, 0.94, "outQuad" }, { 0.46, 1.02, "inOutSine" },
          { 0.62, 1, "inOutSine" } },
      },
      flash = { scale = { { 0.14, 0.4 }, { 0.3, 1, "outQuad" } },
        alpha = { { 0, 0 }, { 0.14, 0 }, { 0.24, 0.9 }, { 0.6, 0, "inOutSine" } } } } }
end

-- A used-up emitter trembles and sinks into a cloud of dust, and its last sparks fly up.
local function disappear(name)
  return skeleton{ name .. "_1_disappear", size = 200, thing(name, 200, 200), dust(0.26, -60, 130),
    stars(looks[name][2], 0.36, 0),
    clip{ "start", seconds = 0.9, thing = {
      turn = { { 0, 0 }, { 0.06, 2.5 }, { 0.13, -2.5 }, { 0.2, 2 }, { 0.27, -1.5 }, { 0.34, 0 } },
      scaleY = { { 0.28, 1 }, { 0.36, 1.08, "outQuad" }, { 0.62, 0, "inBack" } },
      scaleX = { { 0.28, 1 }, { 0.62, 0.7, "inQuad" } }, alpha = { { 0.5, 1 }, { 0.62, 0 } } } } }
end

-- --- Barriers. They break into four pieces or are pulled up.

local function shut(name)
  return skeleton{ name .. "_1_idle", w = 200, h = 100, thing(name, 200, 100), clip{ "idle", seconds = 6, loop = true,
    thing = { turn = { { 0, 0 }, { 0.08, 1.2 }, { 0.16, -1.2 }, { 0.24, 0.8 }, { 0.34, 0 } } } } }
end

local function broken(name)
  local tracks, pieces = { "start", seconds = 0.7 }, {}
  for i = 1, 4 do
    local side, up = i % 2 == 1 and -1 or 1, i < 3 and 1 or -1
    pieces[i] = picture{ "piece" .. i, sprite = "mine_things:" .. name .. "_piece_" .. i, w = 109, h = 55,
      x = 46 * side, y = 23 * up }
    tracks["piece" .. i] = {
      x = { { 0.1, 0 }, { 0.66, side * (24 + 8 * i), "outQuad" } },
      y = { { 0.1, 0 }, { 0.28, 26 + 14 * up, "outQuad" }, { 0.66, -90, "inQuad" } },
      turn = { { 0, 0 }, { 0.05, side * 3 }, { 0.1, -side * 2 }, { 0.66, -side * (50 + 20 * i) } },
      alpha = { { 0.48, 1 }, { 0.66, 0 } },
    }
  end
  return skeleton{ name .. "_1_open", w = 200, h = 100, pieces, dust(0.08, 0, 150), clip(tracks) }
end

local function drawnUp(name)
  return skeleton{ name .. "_1_open", w = 200, h = 100,
    picture{ "flash", sprite = "glow", w = 260, h = 130, tint = "#FFF3A6" }, thing(name, 200, 100),
    stars({ "#FFE48A", "#FFFFFF" }, 0.2, 0),
    clip{ "start", seconds = 0.8,
      thing = { turn = { { 0, 0 }, { 0.06, 1.4 }, { 0.14, -1.4 }, { 0.2, 0 } },
        y = { { 0.16, 0 }, { 0.26, -6, "outQuad" }, { 0.7, 90, "inQuad" } }, alpha = { { 0.46, 1 }, { 0.7, 0 } },
        scaleY = { { 0.26, 1 }, { 0.7, 0.7, "inQuad" } } },
      flash = { scale = { { 0.1, 0.5 }, { 0.34, 1, "outQuad" } },
        alpha = { { 0, 0 }, { 0.12, 0 }, { 0.3, 0.9 }, { 0.8, 0, "inOutSine" } } } } }
end

local all = {}
for _, names in ipairs(things) do
  local emitter, endless, _, barrier = table.unpack(names)
  local opened = things.rises[barrier] and drawnUp or broken
  for _, one in ipairs{ idle(emitter), open(emitter), disappear(emitter), idle(endless), open(endless), shut(barrier),
    opened(barrier) } do
    all[#all + 1] = one
  end
end
return all
