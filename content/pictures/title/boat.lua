-- The guests in their boat, all waving. 700 wide; the water surface is at y = 0.
local colors = require "pictures/garden/colors"

local boat = {}

-- From back to front: head, the waving paw { x, y, turn }, and colours
local guests = {
  { "1f43b", { -98, -80, -18 }, fur = "#C98D6A #A26A4E #774633", shirt = "#FFF1A8 #FFDB63 #F0AE2E",
    apron = "#6FC3EC #2F86C4" },
  { "1f43c", { 98, -80, 18 }, fur = "#7D7390 #5A5168 #38314A", shirt = "#FFC1D3 #FF97B4 #E0668C",
    apron = "#A97BEC #6C3FB5" },
  { "1f430", { -104, -34, -24 }, fur = "#FFFFFF #F1ECF9 #C9C2DC", shirt = "#C9EDFB #8AD0F0 #4DA6DC",
    apron = "#8EDB8A #3F9E5B" },
  { "1f98a", { 106, -34, 24 }, fur = "#FFC07A #FF9C48 #E0602A", shirt = "#FFFFFF #FFF0CE #EBCB9A",
    apron = "#FFD86A #EE9A22" },
}
local places = require "templates/parts/places/boat"
local outwards, down = 34, 72  -- from the centre of a head to the shoulder

local function sideOf(guest) return guest[2][1] < 0 and -1 or 1 end

local function openPaw(fur)
  local pad = "#FFC3BE #FF9C9C"
  return solid("M-27 8C-34 -14 -26 -26 -18 -24C-14 -36 -2 -36 1 -28C8 -38 20 -32 19 -22C30 -22 32 -6 27 8" ..
    "C24 26 -22 26 -27 8Z", fur, { depth = 7 }) .. ball(0, 5, 11, 9, pad) .. ball(-15, -9, 5, 6, pad) ..
    ball(0, -15, 5, 6, pad) .. ball(15, -9, 5, 6, pad)
end

-- A sleeve with a white cuff, and the paw. Origin: the shoulder, around which it turns.
local function arm(guest)
  local x, y, turn = table.unpack(guest[2])
  x, y = x - sideOf(guest) * outwards, y - down
  local shirt, sleeve = colorsOf(guest.shirt), trace("M0 0Q# -20 # #", x - sideOf(guest) * 2, x, y + 24)
  return line(sleeve, shirt[3], 44) .. line(sleeve, shirt[2], 33, { more = 'transform="translate(3 -1)"' }) ..
    blur(3, line(sleeve, shirt[1], 10, { more = 'transform="translate(9 -2)"' }), 0.8) ..
    at(x, y + 22, line("M-17 6Q0 12 17 4", "#FFFFFF", 15), 1, turn * 0.8) .. at(x, y, openPaw(guest.fur), 1.05, turn)
end

local function sitting(guest, i)
  local x, y = places[i][2] - sideOf(guest) * outwards, -places[i][3] - down
  return at(x, y, solid("M-64 190C-70 116 -48 66 0 66C48 66 70 116 64 190Z", guest.shirt, { depth = 9 }) ..
    solid("M-36 190V116Q-36 104 -24 104H24Q36 104 36 116V190Z", guest.apron, { depth = 6 }) ..
    oval(0, 72, 84, 30, "#3B2412", { blur = 6, opacity = 0.35 }) .. emoji(guest[1], 0, 0, 160))
end

-- --- The boat

local hull = "M-344 -140C-250 -86 250 -86 344 -140C340 -72 306 -16 258 18Q0 52 -258 18C-306 -16 -340 -72 -344 -140Z"

-- The part of the boat behind the guests
function boat.back()
  return flat("M-338 -138C-250 -170 250 -170 338 -138C250 -84 -250 -84 -338 -138Z", "#8C4F22 #5E3320", "", fromAbove)
end

local function outside()
  local planks = "M-334 -84C-250 -34 250 -34 334 -84M-312 -34C-230 8 230 8 312 -34"
  return solid(hull, "#FF9E7C #F4714C #CF4526", { depth = 18, shade = "#7E1F10", way = fromAbove }) ..
    cut(hull, flat("M-350 -120C-250 -64 250 -64 350 -120V-92C250 -36 -250 -36 -350 -92Z", colors.cloth, "",
      fromAbove) .. line(planks, "#8A2A14", 3.5, { opacity = 0.45 }) ..
      blur(8, flat("M-360 60V-4Q0 36 360 -4V60Z", "#7E1F10"), 0.6)) ..
    line("M-344 -140C-250 -86 250 -86 344 -140", "#8C4F22", 24) ..
    line("M-344 -142C-250 -88 250 -88 344 -142", "#E3A05E", 18) ..
    line("M-338 -146C-250 -94 250 -94 338 -146", "#FFE0B4", 5, { opacity = 0.9 })
end

-- Leaves and roses below the rim, in five arcs
local function garland()
  local green, roses = {}, ""
  for i = 0, 40 do
    local t = i / 40
    local x = -312 + 624 * t
    local y = -68 - 42 * (2 * t - 1) ^ 2 + 15 * math.abs(math.sin(5 * math.pi * t))
    green[#green + 1] = { x, y, 13, 11 }
    if i % 4 == 0 then roses = roses .. rose(x, y - 2, i % 8 == 0 and 12 or 9.5, i % 8 ~= 0) end
  end
  return blur(4, each(green, function(one) return disc(one[1] - 3, one[2] + 9, 12, "#5A1A0C") end), 0.35) ..
    leaves(green, "green", 7, 8) .. roses
end

-- Paws that hold the rim
local function holding()
  return each({ { 3, -188, -112 }, { 4, 190, -112 }, { 1, -46, -101 }, { 2, 46, -101 } }, function(one)
    return oval(one[2], one[3] + 7, 38, 22, "#5A3414", { opacity = 0.4, blur = 2 }) ..
      ball(one[2], one[3], 20, 18, guests[one[1]].fur) ..
      line(trace("M# #v9M# #v9", one[2] - 6, one[3] + 6, one[2] + 6, one[3] + 6), "#3B2412", 2.6, { opacity = 0.3 })
  end)
end

-- White water along the hull, and two waves that spread from it
local function water()
  return flat("M-262 17Q0 66 262 17Q0 46 -262 17Z", "#FFFFFF") ..
    line("M-346 22Q-312 40 -270 48M286 50Q330 40 356 20", "#FFFFFF", 6, { opacity = 0.6 }) ..
    line("M-190 66Q-60 80 60 74", "#FFFFFF", 5, { opacity = 0.4 })
end

function boat.front() return each(guests, sitting) .. outside() .. garland() .. holding() .. water() end

-- Calls `draw` for each waving arm, which is drawn between the two parts of the boat: name and picture, 240 x 220, with
-- the shoulder at (120, 190).
function boat.eachArm(draw)
  for i, guest in ipairs(guests) do draw(places[i][1], at(120, 190, arm(guest))) end
end

return boat
