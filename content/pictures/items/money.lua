-- Gold, diamonds and energy, by level: one piece, a few, a heap, a sack and a chest, each currency in its own colours.
-- Without shadows, since the board adds one to each item.
local heaps = require "pictures/treasure/heaps"
local containers = require "pictures/treasure/containers"
local pieces, pile, hill = heaps.pieces, heaps.pile, heaps.hill

local function levels(piece, code, few, heap, cloth, wood)
  return {
    emoji(code, 48, 48, 84), few, heap,
    at(48, 90, containers.sack(hill(piece, -112, 124, 62, 2), code, cloth), 0.5),
    at(48, 90, containers.openChest(hill(piece, -96, 196, 74, 3), wood), 0.41),
  }
end

return {
  gold = levels(pieces.gold, "1fa99",
    pile(34, 76, 52, 2) .. pile(64, 78, 50, 1) .. pieces.gold(54, 42, 54, 14),
    pile(27, 62, 40, 4) .. pile(69, 64, 40, 3) .. pile(48, 80, 44, 7) .. pieces.gold(73, 42, 36, 14)),
  diamonds = levels(pieces.diamonds, "1f48e",
    pieces.diamonds(32, 44, 50, -16) .. pieces.diamonds(64, 40, 46, 14) .. pieces.diamonds(50, 64, 54, 4),
    at(48, 88, hill(pieces.diamonds, -24, 176, 74, 3), 0.47), "#D3B5FA #A57BE6 #6C3FB5", "#B78BEE #8E5BD8 #58309C"),
  energy = levels(pieces.energy, "26a1",
    pieces.energy(34, 46, 66, -14) .. pieces.energy(62, 52, 66, 12),
    pieces.energy(29, 33, 46, -18) .. pieces.energy(67, 32, 46, 18) .. pieces.energy(48, 30, 52, 2) ..
      pieces.energy(22, 65, 48, -10) .. pieces.energy(74, 65, 48, 12) .. pieces.energy(48, 64, 54, 0),
    "#9BEBDD #42C4B4 #13796E", "#5FD3C4 #22A596 #0E6058"),
}
