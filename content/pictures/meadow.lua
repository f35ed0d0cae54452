-- The background of the game: sky, sea, sand and lawn. Soft and large, so half the resolution is enough. Coordinates
-- are relative to the central 768 x 1536 canvas.
group{ "kit" }

local left, right, top, bottom = -192, 960, -88, 1624

-- Pseudo-random numbers with a fixed seed, evenly distributed.
local seed = 7
local function chance(from, to)
  seed = (seed * 16807) % 2147483647
  return from + (to - from) * seed / 2147483647
end

local function cloud(x, y, size, strength)
  local function at(dx, dy, r) return disc(x + dx * size, y + dy * size, r * size, "#FFFFFF") end
  return '<g opacity="' .. number(strength) .. '">' .. at(-26, 0, 17) .. at(-5, -13, 21) .. at(20, -6, 17) ..
    at(33, 4, 13) ..
    area(x - 42 * size, y, 87 * size, 17 * size, 8.5 * size, "#FFFFFF") .. '</g>'
end

local function tuft(x, y, size, strength)
  local blades = ""
  for _, tip in ipairs{ { -8, -9 }, { 0, -13 }, { 8, -9 } } do
    local dx, dy = tip[1] * size, tip[2] * size
    blades = blades .. string.format("M%s %sQ%s %s %s %s", number(x), number(y), number(x + dx * 0.2),
      number(y + dy * 0.6), number(x + dx), number(y + dy))
  end
  return line(blades, "#3F9644", 3 * size, { opacity = strength })
end

local petalColors = { "#FFFFFF", "#FFD3E2", "#FFE07A" }
local function flower(x, y, size, color)
  local petals = ""
  for i = 0, 4 do
    local angle = math.rad(72 * i)
    petals = petals .. disc(x + 5 * size * math.sin(angle), y - 5 * size * math.cos(angle), 4.3 * size, color)
  end
  return disc(x, y + 3 * size, 8 * size, "#2F7A3C", { opacity = 0.25 }) .. petals .. disc(x, y, 3.6 * size, "#FFB52E")
end

local drawn = {}
local function add(text) drawn[#drawn + 1] = text end

-- Sky
add(area(left, top, right - left, 330 - top, 0, "#58C4F0 #8AD6F6 #C4EDF8"))
add(cloud(193, 128, 1, 0.78) .. cloud(374, 110, 0.8, 0.7) .. cloud(576, 140, 1.15, 0.85))
add(cloud(-90, 60, 1.1, 0.6) .. cloud(860, 110, 1, 0.6) .. cloud(480, -40, 0.9, 0.5) .. cloud(130, -20, 1.2, 0.5))

-- Far hills and the sea
add(shape("M-192 226V190Q-120 150 -40 186Q20 226 20 226Z M0 226Q90 166 190 167Q290 172 350 226Z " ..
  "M700 226Q760 196 830 200Q910 205 960 180V226Z", "#6FC79C", { opacity = 0.5 }))
add(area(left, 226, right - left, 130, 0, "#37B7DA #5AD6DC"))
for _, wave in ipairs{ { 372, 250, 40 }, { 560, 287, 34 }, { 196, 270, 30 }, { 20, 246, 44 }, { 736, 262, 40 },
  { -120, 280, 50 }, { 860, 290, 50 }, { 640, 240, 26 } } do
  add(area(wave[1], wave[2], wave[3], 4, 2, "#FFFFFF", { opacity = 0.35 }))
end

-- Sand and lawn
local shore = "M-192 322Q-60 300 40 318Q200 338 420 322Q620 306 780 314Q880 320 960 306V420H-192Z"
local lawn = "M-192 346Q-40 326 90 338Q260 346 430 330Q600 318 770 334Q880 340 960 326"
add(shape(shore, "#FFFFFF", { opacity = 0.35, more = 'transform="translate(0 -4)"' }))
add(shape(shore, "#FBE7B5"))
add(shape(lawn .. "V1624H-192Z", "#A4DC6C #7CC95B #62B755 #4FA850 #4FA850", { from = 320, to = bottom }))
add(line(lawn, "#BDE98A", 4))

for i = 0, 149 do
  local x, y = left + (i % 15 + chance(0.1, 0.9)) * 76.8, 372 + (i // 15 + chance(0.1, 0.9)) * 124
  add(tuft(x, y, chance(0.8, 1.15), 0.28 + 0.3 * (y - 372) / 1240))
end

-- Only lawn below the board, where the buttons are
for i, place in ipairs{ { 22, 1420 }, { 12, 1496 }, { 612, 1420 }, { 622, 1500 }, { 756, 1404 }, { 330, 1536 },
  { 700, 1578 }, { 250, 1584 }, { 520, 1592 }, { 60, 1588 } } do
  add(flower(place[1], place[2], 1, petalColors[(i - 1) % 3 + 1]))
end
for i = 0, 25 do
  local x = i % 2 == 0 and chance(left + 14, -24) or chance(792, right - 14)
  add(flower(x, 400 + i * 46 + chance(-14, 14), chance(0.85, 1.1), petalColors[i % 3 + 1]))
end

-- Plants beside the board, visible on wide screens.
local function plant(code, x, y, size)
  local shadow = oval(x, y + size * 0.44, size * 0.8, size * 0.2, "#2F7A3C", { blur = 3, opacity = 0.45 })
  add(shadow .. emoji(code, x, y, size))
end
local tree, fir, mushroom, sunflower, trunk, stone = "1f333", "1f332", "1f344", "1f33b", "1fab5", "1faa8"
plant(tree, -112, 400, 128)
plant(fir, -40, 470, 92)
plant(mushroom, -128, 560, 46)
plant(tree, -70, 760, 112)
plant(trunk, -140, 900, 62)
plant(sunflower, -52, 1010, 62)
plant(fir, -130, 1120, 112)
plant(tree, -48, 1236, 104)
plant(mushroom, -140, 1350, 44)
plant(stone, -60, 1470, 58)
plant(fir, 824, 404, 100)
plant(tree, 894, 470, 124)
plant(stone, 826, 640, 56)
plant(sunflower, 902, 720, 62)
plant(tree, 838, 884, 112)
plant(mushroom, 918, 980, 44)
plant(fir, 896, 1130, 116)
plant(sunflower, 822, 1200, 60)
plant(tree, 900, 1330, 120)
plant(mushroom, 826, 1450, 46)

mark{ "meadow", scale = 1, '<g transform="translate(192 88)">' .. table.concat(drawn) .. "</g>" }
