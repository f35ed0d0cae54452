-- The rules of the mine in pictures of 300 x 200: sections of its board.
local board, fog = require "pictures/mine/board", require "pictures/mine/fog"
local colors = require("pictures/mine/skins")[1]
local relics = require "pictures/finds/relics"
local rock = require "pictures/mine/rock"
local spark = require "pictures/finds/spark"
local things = require "pictures/mine/things/lamps"
local tools = require "pictures/mine/tools"

local help = {}

-- Two rows of three cells around the centre, and the objects on them
local function page(drawn)
  return cut(tools.box(0, 0, 300, 200, 24), area(0, 0, 300, 200, 0, colors.bed) .. steps(12, function(i)
    return at(i % 4 * 100 - 48, i // 4 * 100 - 48, board.cell(colors, (i + i // 4) % 2 + 1))
  end) .. drawn) .. edge(0, 0, 300, 200, 24, "#FFFFFF", 4, { opacity = 0.6 })
end

local function sign(path, x, y)
  return at(x, y, line(path, "#3B1E12", 17, { opacity = 0.4 }) .. line(path, "#FFFFFF", 10))
end

-- An item in a slot `w` wide, with a tick if `hasTick`
local function slot(x, y, w, find, fill, hasTick)
  return area(x - w / 2, y - w / 2 + 4, w, w, 18, "#3B2412", { opacity = 0.35, blur = 3 }) ..
    area(x - w / 2, y - w / 2, w, w, 18, fill) .. edge(x - w / 2, y - w / 2, w, w, 18, "#FFFFFF", 4) ..
    at(x, y, find, w / 112) .. (hasTick and at(x + w / 2 - 16, y + w / 2 - 16, disc(14, 14, 16, "#FFFFFF") ..
      disc(14, 14, 13, "#7ED14A #4BAE2E") .. line("M8 14.5L12.5 19L20 9.5", "#FFFFFF", 4.4)) or "")
end

function help.merge()
  return page(slot(52, 100, 82, relics.splinter(), "#FFF3D6 #F6DDA8") .. slot(144, 100, 82, relics.splinter(),
    "#FFF3D6 #F6DDA8") .. sign("M-10 0H10M0 -10V10", 98, 100) .. sign("M-12 0H10M1 -10L11 0L1 10", 193, 100) ..
    spot(246, 100, 62, 70, "#FFF6C8", 1, 0.2) .. at(246, 100, relics.twins(), 0.94) .. emoji("2728", 276, 56, 30))
end

function help.fog()
  local bank = fog.body() .. at(0, 66, fog.bottom())
  return page(spot(190, 172, 170, 80, "#FFF0B4", 1, 0.2) .. at(-60, -58, bank) .. at(240, -58, bank) ..
    slot(100, 74, 84, relics.twins(), "#E9F9C8 #CDEB9E", true) .. slot(200, 74, 84, emoji("1f3ee", 0, 0, 96),
      "#E9F9C8 #CDEB9E", true) .. emoji("1f511", 92, 164, 46, { turn = -14 }) .. emoji("1f511", 150, 168, 54) ..
    emoji("1f511", 212, 164, 46, { turn = 16 }))
end

function help.dig()
  return page(at(150, 124, things.cart(), 0.78) .. spark(150, 40, 70) ..
    at(48, 66, relics.splinter(), 0.74, -14) .. at(252, 62, emoji("1f56f-fe0f", 0, 0, 96), 0.74, 14) ..
    at(40, 150, emoji("1f529", 0, 0, 96), 0.56, -10) .. at(262, 150, relics.twins(), 0.6, 8))
end

-- A golden helmet on a heap of crystals, 560 x 320
function help.helmet(miner, gems)
  return gems.group({ { 120, 284, 58, 150, -24, "violet" }, { 440, 284, 58, 156, 22, "teal" },
    { 176, 290, 62, 196, -12, "pink" },
    { 384, 290, 62, 204, 12, "blue" }, { 74, 290, 40, 86, -34, "teal" }, { 486, 290, 40, 90, 34, "pink" } }) ..
    oval(280, 294, 420, 34, "#3B2412", { opacity = 0.3, blur = 6 }) ..
    rock.heap({ { 196, 266, 66, 40 }, { 366, 268, 66, 38 }, { 282, 266, 92, 46 } }, colors, 4) ..
    at(280, 262, miner.helmet(), 3.5) ..
    emoji("1fa99", 118, 276, 62, { turn = -14 }) .. emoji("1fa99", 446, 278, 58, { turn = 16 }) ..
    emoji("1f48e", 186, 288, 56, { turn = -8 }) .. emoji("1f48e", 384, 290, 50, { turn = 10 }) ..
      emoji("2728", 418, 66, 74)
end

return help
