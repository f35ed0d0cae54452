-- The game's mascot: a duckling with a seedling on its head. 300 wide, sitting in the water at y = 0. Sharp at any
-- size, since it contains no emoji.
local duckling = {}

local down = "#FFF4A4 #FFDC4A #FFBE24"
local function feathers(path, depth, fill)
  return solid(path, fill or down, { depth = depth, shade = "#E0700F", dark = 0.5, light = "#FFF8B8", bright = 0.55 })
end
local ink = "#43230F"

local function round(x, y, rx, ry)
  return trace("M# #a# # 0 1 1 # 0a# # 0 1 1 # 0Z", x - rx, y, rx, ry, 2 * rx, rx, ry, -2 * rx)
end

-- --- The seedling. `side` is -1 for the left leaf.

local function leaf(side, size)
  local form = "M0 0C2 -40 34 -76 96 -74C100 -28 54 16 0 0Z"
  return at(0, 0, solid(form, "#D6F58A #8EDB4E #3FA23C", { depth = 9, shade = "#176A3A", dark = 0.5, light = "#F4FFB8",
    bright = 0.5 }) .. line("M10 -8Q44 -30 74 -56", "#E9FBB4", 4.5, { opacity = 0.75 }), { side * size, size })
end

function duckling.seedling()
  return line("M0 8Q-3 -20 1 -36", "#2F8A3C", 17) .. line("M4 6Q1 -20 4 -36", "#8ED652", 8) ..
    at(1, -42, leaf(-1, 0.86)) .. at(1, -42, leaf(1, 1.06))
end

-- --- The face, turned slightly to the right: happy, or listening

local function eye(x)
  return oval(x, -158, 30, 40, ink) .. disc(x + 5, -168, 7.5, "#FFFFFF") .. disc(x - 5, -146, 3.8, "#FFFFFF",
    { opacity = 0.75 })
end

local bill = { depth = 7, shade = "#B23A1C", light = "#FFE9B0" }

local function openBeak()
  local mouth = "M-28 -130Q6 -116 40 -130Q38 -90 6 -90Q-22 -90 -28 -130Z"
  return flat(mouth, "#A93418 #D9572B") .. cut(mouth, ball(6, -89, 21, 14, "#FF9C9C #F06A72")) ..
    solid("M-38 -131Q-32 -143 -8 -148Q6 -154 22 -148Q44 -143 50 -131Q46 -120 6 -120Q-34 -120 -38 -131Z",
      "#FFC45C #FF9A2E #EE6F1C", bill)
end

local function closedBeak()
  return solid("M-40 -131Q-30 -146 6 -150Q42 -146 52 -131Q36 -106 6 -106Q-24 -106 -40 -131Z", "#FFC45C #FF9A2E #EE6F1C",
    bill) .. line("M-28 -130Q6 -112 40 -130", "#B23A1C", 4.5, { opacity = 0.75 })
end

local function head(listens)
  return feathers(round(0, -152, 106, 96), 22) .. spot(-62, -122, 26, 17, "#FF7A5C", 0.6) ..
    spot(76, -122, 24, 17, "#FF7A5C", 0.6) .. eye(-36) .. eye(50) .. (listens and closedBeak() or openBeak())
end

-- --- The body, with one waving wing

local function wing()
  return feathers("M84 -66C112 -82 128 -116 158 -130C176 -134 178 -118 172 -106C186 -106 186 -90 174 -82" ..
    "C178 -70 166 -62 154 -62C136 -40 104 -26 84 -30Z", 12)
end

local function body()
  local form = "M-104 8C-134 -10 -154 -52 -158 -88C-134 -92 -116 -80 -100 -62C-70 -92 70 -100 104 -56" ..
    "C126 -26 120 6 100 26H-84Z"
  return feathers(form, 22) .. spot(6, -74, 96, 26, "#D96A12", 0.42) ..
    feathers("M-92 -42C-60 -58 -34 -44 -30 -22C-28 2 -58 14 -80 6C-98 0 -112 -16 -92 -42Z", 9,
      "#FFEFA0 #FFD850 #F9B526")
end

-- The water around it: its shadow and ripples behind, a light line in front of the feathers
local function rings()
  return spot(-6, 14, 196, 36, "#0F5C78", 0.5, 0.4) .. line("M-186 12A192 34 0 0 0 120 38", "#FFFFFF", 5,
    { opacity = 0.55 }) .. line("M158 32A192 34 0 0 0 192 6", "#FFFFFF", 5, { opacity = 0.45 })
end

-- `dry` omits the water; the body then ends in a soft curve. `listens` draws it attentive, without waving.
function duckling.draw(dry, listens)
  return (dry and "" or rings()) .. (listens and "" or wing()) .. cut("M-260 -460H260V4Q130 22 0 22T-260 4Z", body()) ..
    at(2, -240, duckling.seedling()) .. head(listens) ..
    (dry and "" or line("M-122 8Q0 34 116 8", "#FFFFFF", 8, { opacity = 0.92 }))
end

return duckling
