-- The prize box of the mine, 96 x 96 around its centre: violet wood with gold edges.
local tools = require "pictures/mine/tools"

local box = {}

local wood = "#CBA6F7 #9464DC #5C35A0"

local function plate(path, fill, depth) return solid(path, fill, { depth = depth, shade = "#2E1266" }) end

local function body()
  return plate(tools.box(-37, -2, 74, 42, 9), wood, 9) ..
    line("M-30 19H30", "#3C1C78", 2, { opacity = 0.35 }) ..
    tools.plate(-40, -4, 13, 46, "gold", 5) .. tools.plate(27, -4, 13, 46, "gold", 5) ..
    tools.plate(-41, -7, 82, 11, "gold", 5)
end

local function lid()
  return plate("M-38 -4V-16Q-38 -41 -16 -41H16Q38 -41 38 -16V-4Z", wood, 9) ..
    tools.form("M-40 -4V-16Q-40 -41 -18 -41H-12Q-27 -37 -27 -16V-4Z", "gold", 3) ..
    tools.form("M40 -4V-16Q40 -41 18 -41H12Q27 -37 27 -16V-4Z", "gold", 3)
end

local function lock(y)
  return disc(0, y + 1.5, 14, "#3C1C78", { opacity = 0.45, blur = 1.5 }) .. tools.form(circle(0, y, 13), "gold", 4) ..
    disc(0, y - 2.6, 3.8, "#6B3206") ..
    area(-1.9, y - 1, 3.8, 8.5, 1.6, "#6B3206")
end

function box.closed()
  return oval(0, 40, 84, 13, "#2A1530", { opacity = 0.35, blur = 3 }) .. lid() .. body() .. lock(1)
end

-- The lid hovers, and light comes out
function box.open()
  return oval(0, 40, 84, 13, "#2A1530", { opacity = 0.35, blur = 3 }) ..
    at(2, -13, lid(), { 0.94, 0.7 }, -9) .. glow(0, -6, 42, "#FFE98A", 1) ..
    shape("M-35 -4L-26 -13H26L35 -4Z", "#FFF9D6 #FFE07A", { from = -13, to = -4 }) .. body() .. lock(10) ..
    emoji("2728", 2, -20, 30)
end

return box
