-- What is given and sold: a chest, sacks, crates and heaps that look rich. Drawn round and soft like the items, without
-- outlines: light from above, a pale rim, a dark foot.
group{ "treasure", quality = 92 }

local GOLD = "#FFE58A #FFC23D #E8931F"

local function ground(y, w, h) return oval(0, y, w, h, "#4A2A10", { blur = 4, opacity = 0.34 }) end
local function gleam(x, y, w, h, opacity) return area(x, y, w, h, h / 2, "#FFFFFF", { opacity = opacity }) end

-- --- Pieces, `size` wide around their middle. "flat" is a turn, too: so they lie on their side.

local function flatCoin(x, y, size)
  return at(x, y, oval(0, 13, 96, 46, "#C9720F") .. area(-48, 0, 96, 13, 0, "#E28A1C") ..
    oval(0, 0, 96, 46, "#FFD768 #FFB02E") .. oval(0, 1, 74, 33, "#F0951C") .. oval(0, 3, 74, 31, "#FFC043 #FFB02E"),
    size / 100)
end

local pieces = {}
function pieces.gold(x, y, size, turn)
  return turn == "flat" and flatCoin(x, y, size) or emoji("1fa99", x, y, size, { turn = turn })
end
function pieces.diamonds(x, y, size, turn)
  return emoji("1f48e", x, y, size, { turn = turn == "flat" and 14 or turn })
end
function pieces.energy(x, y, size, turn)
  return emoji("26a1", x, y, size, { turn = turn == "flat" and -24 or turn })
end
local function goldAndDiamonds(x, y, size, turn)
  local isDiamond = math.floor(x * 3 + y * 5) % 4 == 0
  return (isDiamond and pieces.diamonds or pieces.gold)(x, y, size, turn)
end

-- --- Heaps

-- Coins upon each other, the lowest at y, none exactly over the one below.
local function pile(x, y, size, count)
  return steps(count, function(i)
    return flatCoin(x + (i * 7 % 5 - 2) * 0.9, y - i * size * 0.15, size)
  end)
end

-- A hill of pieces, `w` wide, its foot at y: farther rows first.
local function hill(piece, y, w, size, rows)
  return each(rows, function(n)
    local row = rows + 1 - n
    local count = math.max(1, math.floor((w - size * 0.4 * row) / (size * 0.56)) - row + 2)
    return each(count, function(i)
      local x = (i - (count + 1) / 2) * size * 0.56
      return piece(x, y - (row - 1) * size * 0.42 - (1 - (2 * x / w) ^ 2) * size * 0.24, size,
        (i + row) % 3 == 0 and "flat" or (i * 37 + row * 53) % 70 - 35)
    end)
  end)
end

-- --- Containers, about 200 wide, their foot at (0, 0). `inside` stands between their back and their front.

local function rivets(places)
  return each(places, function(place)
    return disc(place[1], place[2] + 1.5, 5, "#B4620C", { opacity = 0.6 }) ..
      disc(place[1], place[2], 4.6, "#FFF3B8 #FFCB4F")
  end)
end

local function chestBody()
  return shape("M-98 -84H98L92 -12Q91 0 78 0H-78Q-91 0 -92 -12Z", "#D98B4A #B7652E #8E4820", { from = -84, to = 0 }) ..
    shape("M-97 -70L-95 -50H95L97 -70Z M-94 -38L-92.5 -22H92.5L94 -38Z", "#FFFFFF", { opacity = 0.09 }) ..
    line("M-95 -53H95M-93 -27H93", "#6B3216", 2.6, { opacity = 0.45 }) ..
    shape("M-74 -84H-48L-46 0H-70Z M74 -84H48L46 0H70Z", GOLD, { from = -84, to = 0 }) ..
    shape("M-71 -84H-65L-62 0H-67Z M51 -84H57L54 0H49Z", "#FFFFFF", { opacity = 0.35 }) ..
    shape("M-100 -88H100Q104 -88 103 -82L102 -74Q101 -70 97 -70H-97Q-101 -70 -102 -74L-103 -82Q-104 -88 -100 -88Z",
      GOLD, { from = -88, to = -70 }) ..
    gleam(-96, -86, 192, 5, 0.5) .. rivets{ { -60, -58 }, { 60, -58 }, { -58, -14 }, { 58, -14 } }
end

local function lock()
  return area(-25, -96, 50, 56, 15, "#8C4A0C", { blur = 3, opacity = 0.45 }) .. area(-25, -100, 50, 56, 15, GOLD) ..
    gleam(-20, -96, 40, 9, 0.5) .. disc(0, -74, 12, "#9A5310") .. emoji("1f49a", 0, -74, 27)
end

local function closedChest()
  return ground(-2, 224, 30) .. chestBody() ..
    shape("M-100 -84V-112Q-100 -162 -52 -166H52Q100 -162 100 -112V-84Z", "#EBA763 #C97A3C #A25827",
      { from = -166, to = -84 }) ..
    shape("M-92 -126Q-88 -156 -50 -159H50Q88 -156 92 -126Q60 -146 0 -146T-92 -126Z", "#FFFFFF", { opacity = 0.22 }) ..
    line("M-99 -112H99", "#6B3216", 2.6, { opacity = 0.35 }) ..
    shape("M-76 -84V-120Q-76 -158 -54 -166H-32Q-50 -156 -50 -120V-84Z " ..
      "M76 -84V-120Q76 -158 54 -166H32Q50 -156 50 -120V-84Z", GOLD, { from = -166, to = -84 }) ..
    shape("M-72 -88V-120Q-72 -152 -54 -162L-48 -162Q-65 -150 -66 -120V-88Z", "#FFFFFF", { opacity = 0.35 }) ..
    area(-103, -98, 206, 16, 7, GOLD) .. gleam(-97, -96, 194, 5, 0.5) .. lock()
end

-- The lid leans back, so its inside shows.
local function openChest(inside)
  return ground(-2, 224, 30) ..
    shape("M-102 -96L-108 -150Q-108 -196 -64 -200H64Q108 -196 108 -150L102 -96Z", GOLD, { from = -200, to = -96 }) ..
    shape("M-92 -96L-97 -148Q-96 -186 -58 -189H58Q96 -186 97 -148L92 -96Z", "#6E3515 #8A4A20 #C47E38",
      { from = -190, to = -96 }) ..
    line("M-95 -146H95M-78 -175H78", "#3F1C0A", 2.6, { opacity = 0.5 }) ..
    oval(0, -88, 192, 30, "#4A220E") .. inside .. chestBody() .. at(0, 8, lock(), 0.86)
end

local function crate(inside)
  local light, dark = "#EDBB80 #D1945A", "#E2AB6E #C4844B"
  local function plank(y, high, fill)
    return area(-94, y, 188, high, 5, fill) .. gleam(-90, y + 2.5, 180, 3, 0.35)
  end
  return ground(-2, 214, 28) .. shape("M-92 -74H92L84 -94H-84Z", "#6E3E1B") .. inside ..
    area(-90, -72, 180, 70, 6, "#7D4820") .. plank(-76, 23, light) .. plank(-50, 23, dark) .. plank(-24, 24, light) ..
    shape("M-96 -80H-70V3H-92Q-96 3 -96 -1Z M96 -80H70V3H92Q96 3 96 -1Z", "#F3C78F #C98A50", { from = -80, to = 3 }) ..
    rivets{ { -83, -65 }, { 83, -65 }, { -83, -12 }, { 83, -12 } }
end

-- With a picture of what is in it.
local function sack(inside, emblem)
  return ground(-2, 176, 26) .. oval(0, -104, 118, 30, "#8A5F33") .. inside ..
    shape("M-60 -104Q-40 -92 0 -92T60 -104Q66 -92 74 -66Q94 -18 70 -4Q58 1 0 1T-70 -4Q-94 -18 -74 -66" ..
      "Q-66 -92 -60 -104Z", "#F3D29C #DFB071 #B98245", { from = -104, to = 0 }) ..
    shape("M-62 -78Q-84 -34 -66 -16Q-52 -44 -44 -82Z", "#FFFFFF", { opacity = 0.26 }) ..
    line("M40 -84Q56 -50 52 -22M-24 -86Q-30 -70 -28 -62", "#9A6630", 3.4, { opacity = 0.35 }) ..
    shape("M-66 -106Q-64 -114 -56 -110Q-34 -98 0 -98T56 -110Q64 -114 66 -106Q70 -92 62 -88Q34 -78 0 -78T-62 -88" ..
      "Q-70 -92 -66 -106Z", "#FBE3B8 #E6BC80", { from = -112, to = -78 }) ..
    disc(0, -38, 27, "#A8703A", { opacity = 0.4 }) .. disc(0, -40, 27, "#FFF3D6 #F3D8A6") .. emoji(emblem, 0, -40, 40)
end

-- --- The packs of the shop, 200 x 180, from a handful to a chest

local function handful(name, piece)
  if name == "gold" then return pile(-44, -22, 74, 3) .. pile(36, -22, 74, 5) .. piece(4, -34, 76, -12) end
  return piece(-44, -46, 84, -14) .. piece(46, -44, 80, 12) .. piece(2, -40, 92, 0)
end

local function heap(name, piece)
  if name ~= "gold" then return hill(piece, -34, 190, 74, 3) end
  return pile(-62, -18, 70, 4) .. pile(0, -30, 74, 8) .. pile(62, -18, 70, 6) .. piece(-34, -34, 70, -16) ..
    piece(32, -32, 66, 14)
end

for name, code in sorted{ gold = "1fa99", diamonds = "1f48e", energy = "26a1" } do
  local piece = pieces[name]
  for level, pack in ipairs{
    ground(-4, 180, 26) .. handful(name, piece),
    ground(-4, 216, 30) .. heap(name, piece),
    sack(hill(piece, -116, 124, 58, 2), code),
    crate(hill(piece, -88, 190, 66, 2)),
    openChest(hill(piece, -100, 196, 64, 3)),
  } do
    mark{ name .. "_pack_" .. level, 200, 180, at(100, 172, pack, level == 5 and 0.78 or 0.9) }
  end
end

-- --- A reward

mark{ "chest", 240, 200, at(120, 190, closedChest()) }
mark{ "chest_open", 240, 240, at(120, 228, openChest(hill(goldAndDiamonds, -98, 196, 62, 3))) }
mark{ "chest_empty", 240, 240, at(120, 228, openChest(glow(0, -104, 104, "#FFF0A0", 1) ..
  oval(0, -92, 176, 22, "#FFF6C8", { blur = 5 }))) }

-- Things to be shown large for a moment, from the whole 256 pixels of their pictures
group{ "large", quality = 92 }
for name, code in sorted{ birds_9 = "1f99a", gift = "1f381" } do mark{ name, 128, 128, emoji(code, 64, 64, 128) } end
