-- What lies behind everything: sky, sea, sand and lawn. Larger than any screen shows, so it is drawn in half the detail.
-- Coordinates are those of the 768 x 1536 canvas in its middle.
group{ "kit" }

local left, right, top, bottom = -192, 960, -88, 1624

-- The same numbers each time, spread evenly.
local seed = 7
local function chance(from, to)
    seed = (seed * 16807) % 2147483647
    return from + (to - from) * seed / 2147483647
end

local function cloud(x, y, size, strength)
    local function at(dx, dy, r) return disc(x + dx * size, y + dy * size, r * size, "#FFFFFF") end
    return '<g opacity="' .. number(strength) .. '">' .. at(-26, 0, 17) .. at(-5, -13, 21) .. at(20, -6, 17) .. at(33, 4, 13) ..
        area(x - 42 * size, y, 87 * size, 17 * size, 8.5 * size, "#FFFFFF") .. '</g>'
end

local function tuft(x, y, size, color)
    local function blade(dx, dy) return string.format("M%s %sQ%s %s %s %s", number(x), number(y), number(x + dx * 0.2 * size),
        number(y + dy * 0.6 * size), number(x + dx * size), number(y + dy * size)) end
    return line(blade(-8, -9) .. blade(0, -13) .. blade(8, -9), color, 3 * size)
end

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

-- Sky and sun
add(area(left, top, right - left, 330 - top, 0, "#58C4F0 #8AD6F6 #C4EDF8"))
add(glow(648, 66, 330, "#FFFFFF", 0.55) .. glow(648, 66, 190, "#FFF0B0", 0.9))
add(cloud(193, 128, 1, 0.78) .. cloud(374, 110, 0.8, 0.7) .. cloud(576, 140, 1.15, 0.85))
add(cloud(-90, 60, 1.1, 0.6) .. cloud(860, 110, 1, 0.6) .. cloud(480, -40, 0.9, 0.5) .. cloud(130, -20, 1.2, 0.5))

-- Far hills and the sea
add(shape("M-192 226V190Q-120 150 -40 186Q20 226 20 226Z M0 226Q90 166 190 167Q290 172 350 226Z M700 226Q760 196 830 200Q910 205 960 180V226Z", "#6FC79C", { opacity = 0.5 }))
add(area(left, 226, right - left, 130, 0, "#37B7DA #5AD6DC"))
for _, wave in ipairs{ { 372, 250, 40 }, { 560, 287, 34 }, { 196, 270, 30 }, { 20, 246, 44 }, { 736, 262, 40 }, { -120, 280, 50 }, { 860, 290, 50 }, { 640, 240, 26 } } do
    add(area(wave[1], wave[2], wave[3], 4, 2, "#FFFFFF", { opacity = 0.35 }))
end

-- Sand and lawn
add(shape("M-192 322Q-60 300 40 318Q200 338 420 322Q620 306 780 314Q880 320 960 306V420H-192Z", "#FFFFFF", { opacity = 0.35, more = 'transform="translate(0 -4)"' }))
add(shape("M-192 322Q-60 300 40 318Q200 338 420 322Q620 306 780 314Q880 320 960 306V420H-192Z", "#FBE7B5"))
add(shape("M-192 346Q-40 326 90 338Q260 346 430 330Q600 318 770 334Q880 340 960 326V1624H-192Z", "#A4DC6C #7CC95B #62B755 #4FA850 #4FA850", { from = 320, to = bottom }))
add(line("M-192 346Q-40 326 90 338Q260 346 430 330Q600 318 770 334Q880 340 960 326", "#BDE98A", 4))

for i = 0, 149 do
    local x, y = left + (i % 15 + chance(0.1, 0.9)) * 76.8, 372 + (i // 15 + chance(0.1, 0.9)) * 124
    add(tuft(x, y, chance(0.8, 1.15), "#3F9644") :gsub("/>$", ' opacity="' .. number(0.28 + 0.3 * (y - 372) / 1240) .. '"/>'))
end
for _, f in ipairs{ { 150, 1412, 1 }, { 462, 1418, 1 }, { 622, 1410, 2 }, { 756, 1404, 1 }, { 12, 1496, 2 }, { 150, 1522, 3 }, { 306, 1520, 2 }, { 618, 1516, 3 },
    { 250, 1584, 1 }, { 520, 1592, 2 }, { 700, 1578, 1 }, { 60, 1588, 3 } } do
    add(flower(f[1], f[2], 1, ({ "#FFFFFF", "#FFD3E2", "#FFE07A" })[f[3]]))
end
for i = 0, 25 do
    local side = i % 2 == 0 and chance(left + 14, -24) or chance(792, right - 14)
    add(flower(side, 400 + i * 46 + chance(-14, 14), chance(0.85, 1.1), ({ "#FFFFFF", "#FFD3E2", "#FFE07A" })[i % 3 + 1]))
end

mark{ "meadow", scale = 1, '<g transform="translate(192 88)">' .. table.concat(drawn) .. "</g>" }
