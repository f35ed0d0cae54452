-- A lane with small houses, to which Finn delivers his parcels: each house has a mailbox. A fence in front.
local colors = require "pictures/garden/colors"
local house = require "pictures/garden/house"
local nature = require "pictures/garden/nature"
local scene = require "pictures/offers/scene"
local sky = require "pictures/garden/sky"

local street = {}

local roofs = {
  coral = house.new,
  blue = house.with(house.new, { tiles = { "#86D2F4", "#62BDEA", "#4FACDF", "#74C8F0" }, roofEdge = "#1F6A9C",
    roofShade = "#0F4A70", roof = "#A9E2FA #56B4E6 #2F8FC9", door = "#FFA07A #F2653F #C9431F" }),
  violet = house.with(house.new, { tiles = { "#C9A8F5", "#B48EEA", "#A57CE0", "#BE9AF0" }, roofEdge = "#5E3A9C",
    roofShade = "#3A1F70", roof = "#DCC6FB #AC7FEA #7E4FC4", door = "#9BE15A #5BBB34 #3C8F25" }),
}

-- A small house, seen from its gable. Origin: centre of its foot.
local function home(x, y, size, look, flowers)
  local slopes = "M0 -172Q8 -172 14 -163L88 -84Q95 -74 84 -68L76 -64Q68 -62 62 -69L0 -136L-62 -69Q-68 -62 -76 -64" ..
    "L-84 -68Q-95 -74 -88 -84L-14 -163Q-8 -172 0 -172Z"
  return at(x, y, spot(-10, 2, 96, 16, "#1F5A35", 0.5, 0.35) ..
    solid("M30 -150H54V-96H30Z", look.chimney, { depth = 5 }) ..
    house.wall("M-64 0V-78L0 -146L64 -78V0Z", look.wall, "M-80 -62L0 -150L80 -62") ..
    flat(slopes, look.roofEdge, 'transform="translate(-1 6)"') ..
    solid(slopes, look.roof, { depth = 8, shade = look.roofShade }) .. house.window(0, -74, 24, 30, look) ..
    house.window(-34, -20, 28, 36, look) .. house.door(26, 0, 34, 56, look) ..
    house.flowerBox(-34, -18, 40, { nature.flowers[flowers], nature.flowers.white }) ..
    leaves({ { -66, -6, 16, 13 }, { 70, -4, 14, 11 } }, "green", 4, 7), size)
end

-- A mailbox on its post, with the flag up; { fill, dark } are its colours
local function mailbox(x, y, size, fill, dark)
  return at(x, y, spot(-4, 1, 24, 6, "#1F5A35", 0.5, 0.3) .. solid("M-5 2V-62H5V2Z", colors.wood, { depth = 3 }) ..
    solid("M-34 -58V-80Q-34 -98 -17 -98H18Q36 -98 36 -80V-58Z", fill, { depth = 6, shade = dark }) ..
    flat("M-34 -58V-80A16 18 0 0 1 -2 -80V-58Z", dark, 'opacity="0.35"') ..
    line("M-24 -72H-12", "#FFFFFF", 4) .. line("M16 -82V-112", "#8A5A2C", 4) ..
    flat("M16 -114H36V-100H16Z", "#FFE07A #F5A623"), size)
end

local function lane()
  local track = "M292 344Q300 262 372 226Q402 210 396 190L414 190Q430 212 416 232Q392 268 428 344Z"
  return flat(track, "#FFF0CC #F2D9A4", "", fromAbove) .. line("M292 344Q300 262 372 226Q402 210 396 190", "#E2BE80", 4,
    { opacity = 0.7 }) .. line("M428 344Q392 268 416 232Q430 212 414 190", "#FFFBEC", 4)
end

function street.draw()
  return area(0, 0, 664, 220, 0, "#55BDF2 #A5E0F8 #EAF8EC") .. spot(600, 20, 260, 200, "#FFF6C8", 0.85) ..
    sky.clouds({ { 92, 62, 0.9, 0.95 }, { 560, 84, 0.7, 0.9 }, { 330, 96, 0.5, 0.8 } }) ..
    flat("M0 150Q90 106 190 138T380 118T540 136T664 112V220H0Z", "#9FD8CC #B9E4C4") ..
    scene.waves{ { { { -60, 178 }, { 120, 164 }, { 330, 180 }, { 520, 160 }, { 720, 172 } }, "#BDE97C #8FD065" } } ..
    each({ { 232, 186, 0.9 }, { 262, 190, 0.7 }, { 466, 184, 0.8 }, { 650, 186, 0.95 } }, function(one, i)
      return nature.farTree(one[1], one[2], one[3], i + 2)
    end) .. home(330, 204, 0.72, roofs.violet, "gold") .. home(556, 226, 1, roofs.blue, "pink") ..
    scene.waves{ { { { -60, 232 }, { 120, 222 }, { 300, 236 }, { 480, 228 }, { 720, 240 } }, "#A9DF6C #6CBF57" } } ..
    lane() .. mailbox(456, 256, 0.74, "#FFA07A #F2653F #C9431F", "#8E2C11") ..
    mailbox(288, 224, 0.42, "#9BE15A #5BBB34 #3C8F25", "#28661A") ..
    each({ { 252, 262 }, { 486, 278 }, { 640, 262 }, { 226, 300 } }, function(one, i)
      return grass(one[1], one[2], 0.6, i) .. daisy(one[1] + 14, one[2] - 2, 0.7, wildColor(i))
    end)
end

-- Finn's pile of parcels, standing at y = 0
function street.parcels()
  return spot(-4, 0, 118, 15, "#1F5A35", 0.55, 0.4) .. emoji("1f4e6", -52, -44, 104) .. emoji("1f4e6", 46, -48, 112) ..
    emoji("1f4e6", -4, -116, 88, { turn = -5 }) .. emoji("1f381", 92, -26, 62, { turn = 6 }) ..
    emoji("2709-fe0f", -106, -18, 48, { turn = -14 })
end

-- White pickets with roses at their foot: 700 wide, slightly wider than the picture behind them
function street.fence()
  local picket = "M-13 96V16Q-13 12 -10 9L-3 2Q0 -1 3 2L10 9Q13 12 13 16V96Z"
  local function rail(y) return area(6, y + 2, 688, 13, 4, "#E9D3AE") .. area(6, y, 688, 11, 4, "#FFFFFF #F3E6D0") end
  return rail(30) .. rail(70) .. steps(20, function(i)
    return at(18 + i * 35, 4, blur(2, behind(picket, "#3B6A3A", -3, 2), 0.3) ..
      solid(picket, colors.whiteWood, { depth = 4 }))
  end) .. leaves({ { 56, 98, 66, 17 }, { 200, 102, 92, 15 }, { 364, 98, 92, 16 }, { 520, 102, 90, 15 },
    { 640, 98, 68, 17 } },
      "green", 6, 11) .. steps(15, function(i) return rose(18 + i * 47, 92 - i % 3 * 6, 7.5, i % 2 == 0) end)
end

-- --- The cards of the parcels, 200 x 312: paper in one strong colour with a bow, and room for the content
local function bow(fill, shade)
  local look = { depth = 6, shade = shade }
  return solid("M-8 2Q-34 34 -40 58L-20 50L-12 64Q0 30 6 4Z", fill, look) ..
    solid("M8 2Q34 34 40 58L20 50L12 64Q0 30 -6 4Z", fill, look) ..
    solid("M0 0C-24 -34 -66 -34 -66 -4C-66 22 -24 24 0 0Z", fill, look) ..
    solid("M0 0C24 -34 66 -34 66 -4C66 22 24 24 0 0Z", fill, look) .. ball(0, 0, 14, 15, fill)
end

function street.card(paper, shade, band, dark, pattern)
  local form = "M28 0H172A28 28 0 0 1 200 28V284A28 28 0 0 1 172 312H28A28 28 0 0 1 0 284V28A28 28 0 0 1 28 0Z"
  local printed = steps(35, function(i)
    local row, column = i // 5, i % 5
    return at(20 + column * 44 - row % 2 * 22, 22 + row * 46, pattern)
  end)
  return solid(form, paper, { depth = 13, shade = shade, way = fromAbove,
    inside = faded(0.32, printed) .. flat("M84 0H116V312H84Z", band, "", { 0, 0, 1, 0 }) }) ..
    area(13, 62, 174, 158, 24, shade, { blur = 4, opacity = 0.4 }) .. area(13, 58, 174, 158, 24, "#FFFDF6 #FFF3DA") ..
    edge(17, 62, 166, 150, 20, "#E9C48F", 2, { more = 'stroke-dasharray="7 6"' }) ..
    blur(3, at(100, 34, bow(dark, dark)), 0.35) .. at(100, 28, bow(band, dark))
end

return street
