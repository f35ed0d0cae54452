-- The items of the mine. The game looks them up by group, chain and level: "mine_finds:light_3". Lights and tools exist
-- in all places, each other chain in one of them. The mine shows pictures enlarged by 1.15.
local relics = require "pictures/finds/relics"
local boxes = require "pictures/finds/box"
local spark = require "pictures/finds/spark"

group{ "mine_finds", single = true, quality = 90 }

-- An item, drawn like those of the merge board, 96 x 96.
local function find(name, drawn)
  mark{ name, w = 73, h = 73, at(0, 0, drawn, 73 / 96) }
end

-- A chain. A level is a code point, a drawing centred at (0, 0), or a function.
local function chain(name, levels)
  for level, one in ipairs(levels) do
    begin()
    find(name .. "_" .. level, type(one) == "string" and emoji(one, 48, 48, 96) or at(48, 48, one()))
  end
end

-- An emoji with the light that it emits, x and y from its centre.
local function lit(code, x, y, radius)
  return function() return glow(x, y, radius, "#FFC94A", 0.85) .. emoji(code, 0, 0, 96) end
end

-- Colour curves that make an emoji look as if made of one material, based on its brightness. Each is a list for red,
-- green and blue, from dark to light.
local gold = { "0.55 0.82 1 1 1", "0.2 0.38 0.57 0.78 0.98", "0.02 0.03 0.05 0.2 0.78" }
local turquoise = { "0.02 0.04 0.07 0.2 0.9", "0.18 0.36 0.52 0.74 1", "0.28 0.46 0.6 0.76 0.98" }

local function madeOf(material, code, size)
  local id, grey = unused(), "0.4 0.45 0.15 0 0 "
  local function scale(channel, i)
    return '<feFunc' .. channel .. ' type="table" tableValues="' .. material[i] .. '"/>'
  end
  return '<filter id="' .. id .. '"><feColorMatrix type="matrix" values="' .. grey:rep(3) .. '0 0 0 1 0"/>' ..
    "<feComponentTransfer>" .. scale("R", 1) .. scale("G", 2) .. scale("B", 3) .. '</feComponentTransfer></filter>' ..
    '<g filter="url(#' .. id .. ')">' .. emoji(code, 0, 0, size or 96) .. "</g>"
end

-- A pickaxe with a golden head and a wooden handle.
local function goldenPick()
  return emoji("26cf-fe0f", 0, 0, 96) .. cut("M-60 -60H56L-60 56Z", madeOf(gold, "26cf-fe0f")) ..
    emoji("2728", 32, -31, 26)
end

-- A statue with a golden collar
local function cat()
  return madeOf(turquoise, "1f408") .. line("M-22 -2Q-14 6 -3 2", "#FFCB4F", 5) .. emoji("2728", 31, -33, 24)
end

-- A lion's head on a round shield
local function shield()
  return solid(circle(0, 0, 42), "#FF8A70 #E0484E #A3243E", { depth = 8, shade = "#5A0F2A" }) ..
    '<circle r="38.5" fill="none" stroke="#FFCB4F" stroke-width="6"/><circle r="41.6" fill="none" stroke="#B4620C" ' ..
    'stroke-width="2"/>' .. madeOf(gold, "1f981", 62)
end

local function turned(code, hue, strength)
  return function() return recolored(emoji(code, 0, 0, 96), hue, strength) end
end

chain("light", { lit("1f56f-fe0f", 0, -22, 26), lit("1fa94", 20, -20, 28), lit("1f4a1", 0, -6, 42),
  lit("1f526", -14, -14, 34), lit("1f3ee", 0, 0, 48) })
chain("tools", { "1f529", "2699-fe0f", "1f527", "1f528", "26cf-fe0f", goldenPick })

chain("jewels", { relics.splinter, relics.twins, relics.cluster, "1f48d", relics.pendant, "1f451" })
chain("lake", { "1fab8", "1f990", "1f99e", turned("1f421", 24, 1.7), "1fabc", "1f988" })
chain("critters", { "1f41e", "1f41b", "1fab2", "1f40c", "1f98b", "1f994" })
chain("bones", { "1f9b4", "1f9b7", relics.ammonite, "1f9a3", "1f996", turned("1f995", 100) })
chain("sailors", { "1fa9d", relics.bottle, "1f9ed", "1f52d", relics.map, relics.wheel })
chain("sun", { "1f3fa", "1f9ff", "1f5ff", cat, shield, "1f31e" })

-- Currencies: one piece, a few, a heap. Each piece is { x, y, size }, the most distant first.
local heaps = {
  { { 48, 48, 84 } },
  { { 48, 29, 52 }, { 28, 60, 54 }, { 67, 61, 56 } },
  { { 48, 19, 38 }, { 27, 34, 40 }, { 69, 34, 40 }, { 48, 47, 44 }, { 22, 65, 44 }, { 74, 65, 44 }, { 48, 74, 46 } },
}
local function pieceOf(code) return function(x, y, size) return emoji(code, x, y, size) end end
for name, draw in sorted{ event_energy = spark, gold = pieceOf "1fa99", diamonds = pieceOf "1f48e" } do
  for level, pieces in ipairs(heaps) do
    begin()
    find(name .. "_" .. level, each(pieces, function(piece) return draw(piece[1], piece[2], piece[3]) end))
  end
end

begin() find("prize_box_1", at(48, 48, boxes.closed()))
begin() find("prize_box_1_open", at(48, 48, boxes.open()))
