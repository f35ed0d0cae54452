-- The lighthouse. Origin: foot of the tower.
local colors = require "pictures/garden/colors"
local house = require "pictures/garden/house"
local nature = require "pictures/garden/nature"
local sky = require "pictures/garden/sky"
local new, old = house.new, house.old

local lighthouse = {}

local tower = "M-66 4Q-56 -170 -44 -356H44Q56 -170 66 4Q0 18 -66 4Z"

local function stripes(fill)
  return cut(tower, each({ -70, -186, -302 }, function(y)
    return at(0, y, solid("M-80 0Q0 16 80 0V-56Q0 -42 -80 -56Z", fill,
      { depth = 13, way = { 1, 0, 0, 0.1 }, shade = "#7A2A1C" }))
  end))
end

-- The lantern room: its gallery, panes and roof
local function lantern(metal, pane, bars, roof, shade)
  return solid("M-62 -356H62L54 -338H-54Z", metal, { depth = 5 }) ..
    solid("M-30 -358V-412H30V-358Z", pane, { depth = 6 }) ..
    line("M-30 -358V-412M-10 -358V-412M10 -358V-412M30 -358V-412", bars, 4) ..
    solid("M-42 -408Q-34 -452 0 -462Q34 -452 42 -408Q0 -398 -42 -408Z", roof, { depth = 9, shade = shade })
end

local function openings(look)
  return house.window(0, -232, 24, 38, look) .. house.window(2, -128, 26, 40, look) .. house.door(0, 4, 50, 78, look)
end

function lighthouse.new()
  local rail = "M-60 -358V-384M-36 -358V-384M-12 -358V-384M12 -358V-384M36 -358V-384M60 -358V-384M-62 -384H62"
  local bushes = { { -84, -8, 30, 19 }, { 86, -8, 28, 18 } }
  return spot(-30, 12, 130, 28, "#1F4A35", 0.55, 0.35) ..
    solid(tower, "#FFFFFF #FBF3E6 #D9C6AC", { depth = 15, way = { 1, 0.1, 0, 0.2 }, dark = 0.4 }) ..
    stripes "#FF9A76 #F2653F #C9431F" .. openings(new) .. line(rail, "#37566B", 6.5) ..
    line(rail, "#A9C6D6", 3, { more = 'transform="translate(0 -1)"' }) ..
    lantern("#7FA0B5 #4F7288 #37566B", "#FFFBE2 #FFE88C #FFC63F", "#37566B", "#FFB08C #F67C55 #C9431F", "#8E2A1C") ..
    ball(0, -386, 9, 18, "#FFFFFF #FFF6C4 #FFE07A") .. line("M0 -462V-484", "#DB8F1B", 5) ..
    ball(0, -486, 7, 7, colors.brass) .. leaves(bushes, "green", 8, 9) ..
    nature.blossoms(bushes, 15, { "pink", "white", "pink" }, 5)
end

function lighthouse.old()
  local flakes = each({ { -28, -96, 16, 12 }, { 26, -208, 19, 13 }, { -14, -322, 14, 10 }, { 40, -90, 12, 9 },
    { -34, -214, 12, 9 } }, function(one, i)
    return flat(pebble(one[1], one[2], one[3], one[4], 0.3, i, 8), "#C9C0AA")
  end)
  return spot(-16, 10, 96, 18, "#1F4A35", 0.55, 0.35) ..
    solid(tower, "#D6CFBC #BDB39C #938872", { depth = 15, way = { 1, 0.1, 0, 0.2 }, dark = 0.4 }) ..
    stripes "#B5897A #9C7466 #7B5C50" .. flakes ..
    line("M10 -290L22 -262L12 -240L24 -216M-40 -60L-26 -36L-36 -14", "#7A705C", 3.5) .. openings(old) ..
    line("M-60 -358V-378M-36 -358V-374M60 -358V-382M36 -358V-376", "#7F8684", 5) ..
    lantern("#8C9290 #6A706E #505654", "#6E7B7C #55615F", "#505654", "#A58E80 #877263 #5E4F42", "#3A2E26") ..
    line("M-22 -404L-6 -384L-14 -368M14 -406L20 -386", "#33403F", 3) .. weeds(-60, 12, 0.8, 4) ..
    weeds(54, 14, 0.8, 6) .. weeds(10, 18, 0.6, 9)
end

-- The beam in the morning haze, on the canvas
function lighthouse.beam()
  return sky.fading("beam", 452, 240, 400, "#FFF8CC") ..
    blur(7, flat("M452 240L20 140V286ZM452 240L884 160V300Z", "url(#beam)"), 0.75) ..
    spot(452, 240, 150, 120, "#FFF3B0", 0.8)
end

return lighthouse
