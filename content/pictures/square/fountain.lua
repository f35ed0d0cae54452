-- A fountain of chocolate.
local lawn = require "pictures/garden/lawn"
local ground = require "pictures/square/ground"
local sweets = require "pictures/square/sweets"
local shade = sweets.shade

local fountain = {}

local clay = { new = { "#FFFFFF #FFE6EC #EBA9BC", "#FFFFFF #FFEFF2", "#8C4A28 #B5683A #D68A54", "#8A3A4E" },
  old = { "#C9BBAC #A89888 #7F7062", "#D3C6B8 #B3A494", "#6E5E4C #58493A", "#4F4238" } }

-- A bowl whose rim is `h` above `y`; `look` contains the colours of its clay, rim, content and shade
local function bowl(y, rx, ry, h, look)
  return solid(trace("M# #A# # 0 0 1 # #Q# # # #A# # 0 0 1 # #Q# # # #Z", -rx, y - h, rx, ry, rx, y - h, rx * 0.96, y,
    rx * 0.8, y, rx * 0.8, ry * 0.8, -rx * 0.8, y, -rx * 0.96, y, -rx, y - h), look[1],
      { depth = 10, way = { 1, 0, 0, 0.3 }, shade = look[4] }) ..
    oval(0, y - h, 2 * rx, 2 * ry, look[2]) .. oval(0, y - h + 2, 1.78 * rx, 1.68 * ry, look[3])
end

-- Thick streams over an edge, to both sides: { x at the edge, x where they land }
local function streams(y, list)
  local falls, pools = "", ""
  for _, one in ipairs(list) do
    for side = -1, 1, 2 do
      local from, to, low = side * one[1], side * one[2], one[3]
      falls = falls .. trace("M# #Q# # # #", from * 0.82, y, to, y - 8, to, low)
      pools = pools .. oval(to, low + 2, 34, 12, "#E0A274", { opacity = 0.8 })
    end
  end
  return pools .. at(-1.5, 1.5, line(falls, "#5E2F1A", 10)) .. line(falls, "#A9602F", 9) ..
    line(falls, "#D08A54", 4.6) ..
    at(1.5, 0, line(falls, "#F9D8B8", 2, { opacity = 0.9 }))
end

function fountain.new()
  local look = clay.new
  return ground.fresh(640, 1322, 160, 56) .. at(640, 1326, shade(-18, 10, 150, 42, 0.55, 0.4) ..
    bowl(0, 122, 36, 34, look) ..
    solid("M-24 -30Q-11 -56 -12 -112H12Q11 -56 24 -30Q0 -20 -24 -30Z", look[1], { depth = 7, shade = look[4] }) ..
    bowl(-96, 78, 20, 26, look) .. solid("M-10 -118L-8 -168H8L10 -118Z", look[1], { depth = 5, shade = look[4] }) ..
    bowl(-162, 42, 12, 18, look) .. streams(-119, { { 84, 96, -42 }, { 62, 70, -26 }, { 26, 29, -18 } }) ..
    streams(-179, { { 44, 54, -124 }, { 20, 24, -112 } }) .. ball(0, -186, 18, 13, "#D68A54 #A9602F #7A3B1C") ..
    emoji("1f353", 0, -210, 46) .. emoji("1f353", -94, -14, 38, { turn = -20 }) ..
    emoji("1f34c", -46, 0, 38, { turn = 14 }) .. emoji("1f353", 10, 2, 36, { turn = 30 }) ..
    shade(92, 40, 34, 8, 0.5, 0.2) .. emoji("1f43f-fe0f", 94, 18, 52))
end

function fountain.old()
  local look = clay.old
  return lawn.dry(640, 1318, 160, 54) .. at(640, 1326, shade(-18, 10, 150, 42, 0.55, 0.4) ..
    bowl(0, 122, 36, 34, look) ..
    solid("M-14 -30L-10 -84L12 -76L14 -30Z", look[1], { depth = 6 }) ..
    line("M-90 -24L-78 -10L-86 0M50 -2L60 8", "#5E4E40", 4) .. leaves({ { -50, -36, 26, 9 } }, "old", 3, 8) ..
    weeds(50, -24, 0.8, 4) .. weeds(-110, 16, 0.9, 7) .. weeds(96, 18, 0.9, 9))
end


return fountain
