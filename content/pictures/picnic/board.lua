-- The board: a wooden rim, sand under the fields, and a village in the centre with a round tray for the die. 748 x 984.
local village = require "pictures/picnic/village"
local cos, sin, pi = math.cos, math.sin, math.pi

local board = { tray = { x = 374, y = 652, felt = 156 } }

local function box(left, top, right, bottom, r)
  return trace("M# #H#a# # 0 0 1 # #V#a# # 0 0 1 # #H#a# # 0 0 1 # #V#a# # 0 0 1 # #Z", left + r, top, right - r, r, r,
    r, r, bottom - r, r, r, -r, r, left + r, r, r, -r, -r, top + r, r, r, r, -r)
end

-- A soft dark line inside a shape, which makes its content look recessed
local function sunk(path, color, width, soft, strength)
  return cut(path, blur(soft, line(path, color, width), strength))
end

-- --- The tray

-- A leaf in a ring, woven into the felt
local function mark()
  return faded(0.2, '<circle r="92" fill="none" stroke="#D8FFE8" stroke-width="5"/>' ..
    shape("M0 -66C52 -30 44 28 0 54C-44 28 -52 -30 0 -66Z", "#D8FFE8") .. line("M0 -34V76", "#3BAA7C", 7))
end

local function felt()
  local form = circle(0, 0, 159)
  return disc(0, 0, 159, "#14563F") .. disc(0, 3, 156, "#2A8C66 #3BAA7C #4CBB8A") .. at(0, 4, mark()) ..
    cut(form, blur(10, '<circle cx="-8" cy="14" r="170" fill="none" stroke="#0C3A2A" stroke-width="30"/>', 0.55) ..
      spot(50, -60, 150, 110, "#A6F0C4", 0.35))
end

local function tray()
  return blur(9, disc(-8, 18, 190, "#1F3A1A"), 0.6) .. disc(0, 10, 188, "#7A4220") ..
    solid(circle(0, 0, 188), "#FFD9A0 #E9A865 #B9703A", { depth = 14, shade = "#6E3514" }) ..
    '<circle r="171" fill="none" stroke="#8C4F24" stroke-width="3" opacity="0.6"/>' .. felt() ..
    steps(8, function(i)
      local angle = i * pi / 4 + 0.4
      return ball(173 * cos(angle), 173 * sin(angle), 5.5, 5.5, "#FFF3B0 #FFC93C #B9701A")
    end)
end

-- --- Complete board

local function land()
  local form = box(134, 134, 614, 846, 34)
  return behind(form, "#B98A4E", -3, 7, ' opacity="0.7"') .. cut(form, village.draw()) ..
    line(form, "#EAF9A8", 5, { opacity = 0.8 }) .. at(board.tray.x, board.tray.y, tray())
end

function board.draw()
  local inner = box(16, 16, 732, 968, 32)
  return blur(12, area(4, 26, 740, 980, 46, "#3B1A12"), 0.5) .. area(0, 10, 748, 984, 44, "#8C4F24") ..
    solid(box(0, 0, 748, 984, 44), "#F6BE7C #DD9450 #B4682F", { depth = 12, shade = "#6E3514", bright = 0.45,
      way = { 0.6, 0, 0.4, 1 } }) ..
    cut(inner, area(0, 0, 748, 984, 0, "#F7DFA8 #EBC98C")) .. sunk(inner, "#3B2412", 18, 7, 0.5) .. cut(inner, land())
end

return board
