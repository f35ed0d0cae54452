-- The fog over a closed part of the mine, in three variants. It fills its parent, from two cells on, and drifts
-- slightly. The clip "open" parts it from the middle, with light behind it.
local function piece(name, o)
  o.sprite, o.tile = "mine:fog_" .. name, o.w == nil or o.h == nil
  return picture(o)
end

local function corner(kind, place)
  place.w, place.h = 130, 120
  return piece("corner_" .. kind, place)
end

-- Parts that move together
local function bank(name, ...) return box{ name, Group{}, fill = 0, ... } end

local function drift(far)
  return { x = { { 0, 0 }, { 2.3, far, "inOutSine" }, { 6.6, -far, "inOutSine" }, { 9, 0, "inOutSine" } } }
end

local function parting(y, delay)
  return { y = { { delay, 0 }, { delay + 0.6, y, "outQuad" } }, scale = { { delay, 1 }, { delay + 0.6, 1.14, "outQuad" } },
    alpha = { { delay, 1 }, { delay + 0.55, 0, "inOutSine" } } }
end

return function(i, name)
  -- The body overlaps the top's lower edge: with an exact fit, a line was visible between them.
  return skeleton{ name or "fog", fill = 0,
    bank("far", piece("top", { left = 12, right = 12, top = -22, h = 50 })),
    bank("middle", piece("body", { left = 12, right = 12, top = 27, bottom = 30 }),
      piece("left", { left = -33, w = 80, top = 24, bottom = 44 }),
      piece("right", { right = -38, w = 80, top = 24, bottom = 44 })),
    bank("upper", corner(1, { left = -42, top = -28 }), corner(1, { right = -40, top = -24 }),
      piece("peeping_" .. i, { w = 150, h = 130, left = -6, top = -46 })),
    bank("lower", piece("bottom", { left = 46, right = 46, bottom = -12, h = 84 }),
      corner(2, { left = -40, bottom = -34 }), corner(2, { right = -38, bottom = -36 })),
    picture{ "light", sprite = "glow", fill = -70, tint = "#FFF3C0", hidden = true },
    clip{ "idle", seconds = 9, loop = true, upper = drift(4), lower = drift(-5) },
    clip{ "open", seconds = 1,
      middle = { scale = { { 0.1, 1 }, { 0.7, 1.2, "outQuad" } },
        alpha = { { 0.1, 1 }, { 0.55, 0, "inOutSine" } } },
      far = parting(30, 0.12), upper = parting(44, 0.16), lower = parting(-40, 0.16),
      light = { on = { { 0, true } }, scale = { { 0.1, 0.4 }, { 0.5, 1, "outQuad" } },
        alpha = { { 0, 0 }, { 0.1, 0 }, { 0.36, 0.95, "outQuad" }, { 1, 0, "inOutSine" } } } } }
end
