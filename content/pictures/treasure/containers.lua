-- Chests, crates and sacks, about 200 wide, with their foot at (0, 0). `inside` is drawn between their back and their
-- front. Wood and cloth are fills, from light to dark.
local GOLD = "#FFE58A #FFC23D #E8931F"
local WOOD, CLOTH = "#D98B4A #B7652E #8E4820", "#F3D29C #DFB071 #B98245"
local containers = {}

function containers.ground(y, w, h) return oval(0, y, w, h, "#4A2A10", { blur = 4, opacity = 0.34 }) end
local function gleam(x, y, w, h, opacity) return area(x, y, w, h, h / 2, "#FFFFFF", { opacity = opacity }) end

local function rivets(places)
  return each(places, function(place)
    return disc(place[1], place[2] + 1.5, 5, "#B4620C", { opacity = 0.6 }) ..
      disc(place[1], place[2], 4.6, "#FFF3B8 #FFCB4F")
  end)
end

local function chestBody(wood)
  return shape("M-98 -84H98L92 -12Q91 0 78 0H-78Q-91 0 -92 -12Z", wood, { from = -84, to = 0 }) ..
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

function containers.closedChest()
  return chestBody(WOOD) ..
    shape("M-100 -84V-112Q-100 -162 -52 -166H52Q100 -162 100 -112V-84Z", "#EBA763 #C97A3C #A25827",
      { from = -166, to = -84 }) ..
    shape("M-92 -126Q-88 -156 -50 -159H50Q88 -156 92 -126Q60 -146 0 -146T-92 -126Z", "#FFFFFF", { opacity = 0.22 }) ..
    line("M-99 -112H99", "#6B3216", 2.6, { opacity = 0.35 }) ..
    shape("M-76 -84V-120Q-76 -158 -54 -166H-32Q-50 -156 -50 -120V-84Z " ..
      "M76 -84V-120Q76 -158 54 -166H32Q50 -156 50 -120V-84Z", GOLD, { from = -166, to = -84 }) ..
    shape("M-72 -88V-120Q-72 -152 -54 -162L-48 -162Q-65 -150 -66 -120V-88Z", "#FFFFFF", { opacity = 0.35 }) ..
    area(-103, -98, 206, 16, 7, GOLD) .. gleam(-97, -96, 194, 5, 0.5) .. lock()
end

-- A chest with an open lid, whose inside is visible
function containers.openChest(inside, wood)
  wood = wood or WOOD
  return shape("M-102 -96L-108 -150Q-108 -196 -64 -200H64Q108 -196 108 -150L102 -96Z", GOLD,
      { from = -200, to = -96 }) ..
    shape("M-92 -96L-97 -148Q-96 -186 -58 -189H58Q96 -186 97 -148L92 -96Z", tone(wood, 1) .. " " .. tone(wood, 0.6),
      { from = -190, to = -96 }) ..
    shape("M-92 -96L-97 -148Q-96 -186 -58 -189H58Q96 -186 97 -148L92 -96Z", "#3F1C0A", { opacity = 0.35 }) ..
    line("M-95 -146H95M-78 -175H78", "#3F1C0A", 2.6, { opacity = 0.5 }) ..
    oval(0, -88, 192, 30, "#4A220E") .. inside .. chestBody(wood) .. at(0, 8, lock(), 0.86)
end

function containers.crate(inside)
  local light, dark = "#EDBB80 #D1945A", "#E2AB6E #C4844B"
  local function plank(y, high, fill)
    return area(-94, y, 188, high, 5, fill) .. gleam(-90, y + 2.5, 180, 3, 0.35)
  end
  return shape("M-92 -74H92L84 -94H-84Z", "#6E3E1B") .. inside ..
    area(-90, -72, 180, 70, 6, "#7D4820") .. plank(-76, 23, light) .. plank(-50, 23, dark) .. plank(-24, 24, light) ..
    shape("M-96 -80H-70V3H-92Q-96 3 -96 -1Z M96 -80H70V3H92Q96 3 96 -1Z", "#F3C78F #C98A50", { from = -80, to = 3 }) ..
    rivets{ { -83, -65 }, { 83, -65 }, { -83, -12 }, { 83, -12 } }
end

-- A sack with an emoji of its content on it
function containers.sack(inside, emblem, cloth)
  cloth = cloth or CLOTH
  return oval(0, -104, 118, 30, mix(tone(cloth, 1), "#3F1C0A", 0.35)) .. inside ..
    shape("M-60 -104Q-40 -92 0 -92T60 -104Q66 -92 74 -66Q94 -18 70 -4Q58 1 0 1T-70 -4Q-94 -18 -74 -66" ..
      "Q-66 -92 -60 -104Z", cloth, { from = -104, to = 0 }) ..
    shape("M-62 -78Q-84 -34 -66 -16Q-52 -44 -44 -82Z", "#FFFFFF", { opacity = 0.26 }) ..
    line("M40 -84Q56 -50 52 -22M-24 -86Q-30 -70 -28 -62", tone(cloth, 1), 3.4, { opacity = 0.5 }) ..
    shape("M-66 -106Q-64 -114 -56 -110Q-34 -98 0 -98T56 -110Q64 -114 66 -106Q70 -92 62 -88Q34 -78 0 -78T-62 -88" ..
      "Q-70 -92 -66 -106Z", mix(tone(cloth, 0), "#FFFFFF", 0.4) .. " " .. tone(cloth, 0.4), { from = -112, to = -78 }) ..
    disc(0, -38, 27, tone(cloth, 1), { opacity = 0.6 }) .. disc(0, -40, 27, "#FFF3D6 #F3D8A6") ..
    emoji(emblem, 0, -40, 40)
end

return containers
