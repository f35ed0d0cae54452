-- Lotte's study with the piggy bank: a green wall, a window with a view of the sea, a bookshelf, her desk.
local colors = require "pictures/garden/colors"
local sky = require "pictures/garden/sky"

local study = {}

local function wall()
  return area(0, 0, 664, 330, 0, "#A6DCC6 #83C9B4 #6DB9A8") .. steps(17, function(i)
    return area(i * 40 + 4, 0, 18, 330, 0, "#FFFFFF", { opacity = 0.13 })
  end) .. spot(560, 60, 420, 300, "#FFF8D0", 0.55) .. area(0, 282, 664, 40, 0, "#FFF9EA #EBD5AE") ..
    area(0, 282, 664, 5, 0, "#FFFFFF", { opacity = 0.7 })
end

local function window()
  local view = area(0, 0, 150, 176, 0, "#66C8F4 #BDEBFA #F2FBF3") .. sky.cloud(46, 48, 0.5, 1) ..
    sky.cloud(118, 76, 0.38, 0.9) .. area(0, 112, 150, 70, 0, "#3FBDE0 #6ADBE0") ..
    flat("M0 116Q30 96 62 110T150 104V124H0Z", "#8CD0A0 #6DBD8A") .. emoji("26f5", 100, 122, 30) ..
    line("M14 138h26M70 150h34M110 140h20", "#FFFFFF", 2.5, { opacity = 0.7 })
  return at(478, 34, area(-12, -8, 174, 196, 16, "#2F6F62", { blur = 6, opacity = 0.4 }) ..
    solid("M-10 -10H160V186H-10Z", colors.whiteWood, { depth = 5 }) .. cut("M0 0H150V176H0Z", view) ..
    line("M75 0V176M0 84H150", "#FFFFFF", 7) .. line("M78 4V176M0 88H150", "#D9C3A0", 1.5, { opacity = 0.8 }) ..
    solid("M-20 182H170V198H-20Z", colors.whiteWood, { depth = 4 }) ..
    each({ { 20, "1fab4" }, { 128, "1f337" } }, function(one) return emoji(one[2], one[1], 158, 56) end))
end

-- Books side by side, in alternating colours and heights
local function books(x, y, count, seed)
  local chance, fills = dice(seed), { "#FF9A76 #D9502C", "#6FD3F7 #2789C2", "#FFE07A #E39A22", "#C7A2F4 #7E4FC4",
    "#A6E26E #4F9E35", "#FFB9CA #CF5F84" }
  local drawn = ""
  for i = 1, count do
    local w, h = chance(13, 19), chance(46, 64)
    drawn = drawn .. area(x, y - h, w, h, 3, fills[i % #fills + 1]) .. area(x + 2.5, y - h + 7, w - 5, 3, 1, "#FFFFFF",
      { opacity = 0.6 }) .. area(x + 2.5, y - 13, w - 5, 3, 1, "#FFFFFF", { opacity = 0.6 })
    x = x + w + 1
  end
  return drawn
end

local function shelf(x, y, w, seed, count, things)
  return area(x + 4, y + 12, w - 4, 12, 5, "#2F6F62", { blur = 4, opacity = 0.4 }) .. books(x + 14, y, count, seed) ..
    each(things, function(one) return emoji(one[1], one[2], y - one[3] * 0.46, one[3]) end) ..
    solid(trace("M# #H#V#H#Z", x, y, x + w, y + 14, x), colors.wood, { depth = 4 })
end

-- The front edge is at the lower end of the picture.
local function desk()
  return solid("M-20 318H684V404H-20Z", "#F6C58C #E3A261 #CF8748", { depth = 10, way = fromAbove }) ..
    line("M-10 340Q180 334 330 341T680 336M-10 372Q160 366 350 374T680 368", "#B87338", 3, { opacity = 0.35 }) ..
    solid("M-20 402H684V440H-20Z", "#D08B4B #A9622E", { depth = 6 }) ..
    area(0, 402, 664, 4, 0, "#FFE0B0", { opacity = 0.7 })
end

-- A round lace cloth below the piggy bank
local function cloth()
  return at(338, 366, spot(-4, 6, 208, 34, "#6B3216", 0.4, 0.5) .. steps(26, function(i)
    local angle = math.pi * i / 13
    return oval(186 * math.cos(angle), 25 * math.sin(angle), 42, 13, "#FFFFFF")
  end) .. oval(0, 0, 372, 52, "#FFFFFF #F6ECE0") .. oval(0, 0, 330, 42, "#FFD3DE", { opacity = 0.5 }) ..
    oval(0, 0, 312, 38, "#FFFFFF"))
end

function study.draw()
  return wall() .. window() .. shelf(20, 104, 210, 3, 7, { { "1fad6", 178, 54 } }) ..
    desk() .. cloth() .. emoji("1f48e", 566, 352, 54, { turn = -12 }) ..
    emoji("1f48e", 610, 366, 46, { turn = 16 }) ..
    emoji("1f4d6", 92, 372, 96, { turn = -4 }) .. emoji("1f58b-fe0f", 150, 352, 50)
end

return study
