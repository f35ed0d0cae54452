-- A china piggy bank with painted flowers, in parts for animation. 320 wide, standing at y = 0, centred at x = 0. The
-- face is a separate part that moves slightly when the pig looks around.
local pig = {}

local china = "#FFE4EA #FFB9CA #F58CA9 #D25C85"
local ink, rose = "#3D1B2C", "#8E2F5A"

local function glazed(path, depth, fill, inside)
  return solid(path, fill or china, { depth = depth, shade = rose, dark = 0.5, light = "#FFF3F6", bright = 0.75,
    inside = inside })
end

-- --- Painted decoration

local function painted(x, y, size, wide, color)
  local flower = petals(0, 0, 9.5, 9.5, 7.6, color or "#FFFFFF") .. disc(0, 0, 6, "#FFC63F #F29A1A")
  local leaf = flat("M0 0Q10 -12 26 -8Q18 8 0 0Z", "#8ED070 #4FA05A")
  return at(x, y, at(8, 8, leaf, 1, 24) .. at(-8, 8, leaf, { -1, 1 }, -24) .. flower, { wide * size, size })
end

local function flowers()
  return painted(-112, -92, 1.3, 0.72) .. painted(-84, -46, 0.95, 0.86, "#FFF0A8") ..
    painted(-124, -140, 0.8, 0.6, "#FFF0A8") .. painted(112, -92, 1.3, 0.72) ..
    painted(86, -46, 0.95, 0.86, "#FFF0A8") .. painted(124, -140, 0.8, 0.6, "#FFF0A8")
end

-- --- Parts

local function foot(x)
  return glazed(trace("M# -46L# -6Q# 4 # 4Q# 4 # -6L# -46Z", x - 33, x - 29, x - 27, x, x + 27, x + 29, x + 33), 9) ..
    cut(trace("M# -15H#V8H#Z", x - 34, x + 34, x - 34), flat(trace("M# -14L# -6Q# 4 # 4Q# 4 # -6L# -14Q# -8 # -14Z",
      x - 30, x - 29, x - 27, x, x + 27, x + 29, x + 30, x, x - 30), "#B9527E #93376A")) ..
    line(trace("M# -11V1", x), "#6E2450", 3.4, { opacity = 0.6 })
end

-- The slot, with a golden rim
local function slit()
  return oval(0, -247, 104, 27, "#A8446E", { opacity = 0.5 }) .. oval(0, -250, 100, 26, "#FFE58A #F0A02A #B9680F") ..
    oval(0, -250, 84, 16, "#5A1A34 #2E0C1E") .. line("M-40 -257Q0 -265 40 -257", "#FFF8CE", 3, { opacity = 0.9 })
end

function pig.body()
  local form = "M0 -258C86 -258 156 -208 156 -130C156 -56 96 -14 0 -14C-96 -14 -156 -56 -156 -130C-156 -208 -86 -258 0 -258Z"
  return spot(-6, 2, 168, 20, "#3B1A2C", 0.5, 0.45) .. foot(-74) .. foot(74) ..
    glazed(form, 26, nil, flowers()) ..
    blur(3, flat("M62 -232C104 -218 134 -186 138 -148C126 -172 98 -200 56 -212Z", "#FFFFFF"), 0.75) .. slit()
end

-- `side` is -1 for the left ear. Origin: its root.
function pig.ear(side)
  local form = "M-26 8C-34 -28 -14 -66 26 -74C44 -50 46 -12 24 16Z"
  return at(0, 0, glazed(form, 9) .. flat("M-10 0C-14 -24 0 -48 22 -56C30 -38 28 -12 14 4Z", "#F58CA9 #C24C7C"),
    { side, 1 })
end

function pig.tail()
  local curl = "M30 20C4 22 -22 8 -16 -12C-12 -28 12 -26 10 -10C8 4 -18 2 -28 -12"
  return line(curl, "#C24C7C", 16) .. line(curl, "#F795B0", 11) ..
    line(curl, "#FFD3DE", 4, { more = 'transform="translate(1.5 -3)"' })
end

local function eye(x, isShut)
  if isShut then return line(trace("M# -12Q# 0 # -12", x - 13, x, x + 13), ink, 6) end
  return oval(x, -12, 25, 33, ink) .. disc(x + 4.5, -20, 6, "#FFFFFF") ..
    disc(x - 4, -3, 3, "#FFFFFF", { opacity = 0.7 })
end

-- Origin: between the eyes and the snout.
function pig.face(isShut)
  local snout = "M0 -4C34 -4 50 14 50 33C50 56 30 68 0 68C-30 68 -50 56 -50 33C-50 14 -34 -4 0 -4Z"
  return spot(-84, 24, 30, 20, "#F0507E", 0.55) .. spot(84, 24, 30, 20, "#F0507E", 0.55) ..
    line("M-26 76Q0 94 26 76", ink, 5.5) .. blur(4, behind(snout, "#B03A66", -3, 6), 0.45) ..
    glazed(snout, 10, "#FFD6E0 #FFA6BD #EE7398") .. oval(-16, 32, 15, 23, "#A03A62 #7C2450") ..
    oval(16, 32, 15, 23, "#A03A62 #7C2450") .. eye(-62, isShut) .. eye(62, isShut)
end

-- Diamonds that no longer fit through the slot. They end at its front edge, y = 0.
function pig.diamonds()
  return cut("M-60 -90H60V-8Q0 14 -60 -8Z", emoji("1f48e", -22, -22, 56, { turn = -16 }) ..
    emoji("1f48e", 24, -24, 52, { turn = 18 }) .. emoji("1f48e", 1, -38, 62))
end

-- The complete pig in one picture
function pig.whole(isShut)
  return at(-150, -96, pig.tail()) .. at(-92, -226, pig.ear(-1)) .. at(92, -226, pig.ear(1)) .. pig.body() ..
    at(0, -146, pig.face(isShut))
end

return pig
