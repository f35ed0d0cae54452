-- Rewards and offers: a chest, sacks, crates and rich heaps. Soft and round like the items, without outlines: light
-- from above, a pale rim, a dark base.
group{ "treasure", quality = 92 }

local heaps = require "pictures/treasure/heaps"
local containers = require "pictures/treasure/containers"
local pieces, pile, hill = heaps.pieces, heaps.pile, heaps.hill
local ground = containers.ground
local function crate(inside) return ground(-2, 214, 28) .. containers.crate(inside) end
local function openChest(inside) return ground(-2, 224, 30) .. containers.openChest(inside) end

-- --- The diamond packs of the shop, 200 x 180, from a handful to a chest

local function handful(name, piece)
  if name == "gold" then return pile(-44, -22, 74, 3) .. pile(36, -22, 74, 5) .. piece(4, -34, 76, -12) end
  return piece(-44, -46, 84, -14) .. piece(46, -44, 80, 12) .. piece(2, -40, 92, 0)
end

local function heap(name, piece)
  if name ~= "gold" then return hill(piece, -34, 190, 74, 3) end
  return pile(-62, -18, 70, 4) .. pile(0, -30, 74, 8) .. pile(62, -18, 70, 6) .. piece(-34, -34, 70, -16) ..
    piece(32, -32, 66, 14)
end

for name, code in sorted{ gold = "1fa99", diamonds = "1f48e" } do
  local piece = pieces[name]
  for level, pack in ipairs{
    ground(-4, 180, 26) .. handful(name, piece),
    ground(-4, 216, 30) .. heap(name, piece),
    ground(-2, 176, 26) .. containers.sack(hill(piece, -116, 124, 58, 2), code),
    crate(hill(piece, -88, 190, 66, 2)),
    openChest(hill(piece, -100, 196, 64, 3)),
  } do
    mark{ name .. "_pack_" .. level, 200, 180, at(100, 172, pack, level == 5 and 0.78 or 0.9) }
  end
end

-- The largest pack: a mountain of diamonds on a golden wheelbarrow.
local function wheelbarrow(inside)
  local tub = "M-98 -92H104L84 -32Q79 -22 68 -22H-56Q-67 -22 -72 -32Z"
  return ground(-2, 216, 28) .. line("M62 -36L80 -5", "#8C4F22", 13) .. line("M92 -78L128 -92", "#A9612F", 13) ..
    line("M116 -87L128 -92", "#5C4A8A", 15) .. inside ..
    solid(tub, "#FFE58A #FFC23D #E8931F", { depth = 9, shade = "#8A4A08" }) ..
    area(-104, -98, 214, 15, 7, "#FFF6C8 #FFD251") .. emoji("1f49a", 14, -56, 40) .. disc(-52, -24, 29, "#3B3350") ..
    disc(-52, -24, 19, "#FFFFFF #B9C2D4") .. disc(-52, -24, 6, "#5C6478")
end
mark{ "diamonds_pack_6", 200, 180, margin = { 0, 0, 18, 0 },
  at(94, 172, wheelbarrow(hill(pieces.diamonds, -88, 184, 60, 4)), 0.82) }

-- The starter pack: a crate with diamonds and energy, and a seedling on top.
local function startersCrate()
  local inside = hill(pieces.diamonds, -84, 190, 64, 2) .. emoji("26a1", -62, -122, 86, { turn = -18 }) ..
    emoji("26a1", 64, -124, 82, { turn = 14 }) .. emoji("1f48e", 0, -108, 72) .. emoji("1f331", 4, -164, 96)
  return crate(inside) .. disc(0, -36, 27, "#A8703A", { opacity = 0.4 }) .. disc(0, -38, 27, "#FFF3D6 #F3D8A6") ..
    emoji("1f49a", 0, -37, 36)
end
mark{ "starter_pack", 262, 240, at(131, 232, startersCrate(), 1.12) }

-- --- A reward

mark{ "chest", 240, 200, at(120, 190, ground(-2, 224, 30) .. containers.closedChest()) }
mark{ "chest_open", 240, 240, at(120, 228, openChest(hill(pieces.goldAndDiamonds, -98, 196, 62, 3))) }

-- A large version of the icon, at the full 256 pixels of its emoji
group{ "large", quality = 92 }
mark{ "piggy", 128, 128, emoji("1f437", 64, 64, 128) }
