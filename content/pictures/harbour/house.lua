-- The harbour house: a long side and a gable with the door
local house = require "pictures/garden/house"
local nature = require "pictures/garden/nature"
local new, old = house.new, house.old
local flowers = nature.flowers

local harbour = {}

-- The colours of its roof and door
local blue = { tiles = { "#86D2F4", "#62BDEA", "#4FACDF", "#74C8F0" }, roofEdge = "#1F6A9C", roofShade = "#0F4A70",
  gleam = 0.28, roof = "#A9E2FA #56B4E6 #2F8FC9" }
local coral = house.with(new, { door = "#FFA07A #F2653F #C9431F" })

local function longSide(look, roof)
  local slope = "M-204 -186Q-198 -198 -188 -212L-146 -300Q-140 -312 -124 -312Q-30 -304 60 -314L96 -186Q-50 -176" ..
    " -204 -186Z"
  return solid("M-120 -330H-82V-230H-120Z", look.chimney, { depth = 7 }) ..
    solid("M-127 -340H-75V-324H-127Z", look.trim, { depth = 4 }) ..
    house.wall("M-176 4V-206H40V4Z", look.wall, "M-190 -196H50") ..
    house.roof(slope, { -206, -316, 100, -190 }, roof, 5) ..
    line("M-142 -310Q-30 -302 62 -313", tone(roof.roof, 0), 12) .. each({ -128, -58 }, function(x)
      return house.window(x, -116, 40, 52, look) .. house.window(x, -22, 40, 54, look)
    end)
end

local function gable(look, roof, wall, door)
  local front = "M-6 4V-216L82 -318L170 -216V4Z"
  local slopes = "M82 -362Q92 -362 99 -350L206 -212Q214 -200 202 -194L188 -188Q178 -186 172 -194L82 -306L-8 -194" ..
    "Q-14 -186 -24 -188L-38 -194Q-50 -200 -42 -212L65 -350Q72 -362 82 -362Z"
  return cut("M-176 4V-206H0V4Z", blur(9, flat(front, "#2A3A4A", 'transform="translate(-12 6)"'), 0.35)) ..
    house.wall(front, wall, "M-20 -192L82 -330L190 -192") ..
    flat(slopes, roof.roofEdge, 'transform="translate(-1 8)"') ..
    solid(slopes, roof.roof, { depth = 10, shade = roof.roofShade }) ..
    line("M82 -312L172 -200M82 -312L-8 -200", look.isOld and "#BDB196" or "#FFFFFF", 7) ..
    house.window(40, -124, 38, 52, look) .. house.window(124, -124, 38, 52, look) .. house.door(82, 4, 58, 92, door)
end

function harbour.new()
  local bushes = { { -184, -26, 24, 34 }, { -166, -8, 30, 17 } }
  local boxes = each({ { -128, -112 }, { -58, -112 }, { -128, -18 }, { -58, -18 }, { 40, -120 }, { 124, -120 } },
    function(one, i)
      return house.flowerBox(one[1], one[2], 56, { i % 2 == 0 and flowers.pink or flowers.gold, flowers.white })
    end)
  return spot(-30, 12, 230, 40, "#1F4A35", 0.55, 0.35) .. longSide(new, blue) ..
    gable(new, blue, "#FFF6D6 #FFE9AE #E9C274", coral) .. boxes .. disc(82, -232, 27, new.trim) ..
    disc(82, -232, 21, "#FFFDF2 #FFEBC2") .. emoji("2693", 82, -232, 28) .. emoji("1f6df", 146, -46, 40) ..
    leaves(bushes, "green", 8, 11) .. leaves({ { -92, 4, 52, 11 } }, "green", 9, 11) ..
    nature.blossoms(bushes, 16, { "blue", "white", "blue" }, 21)
end

function harbour.old()
  return spot(-30, 12, 210, 34, "#1F4A35", 0.5, 0.35) .. longSide(old, old) .. house.hole(-110, -250, 24, 16, 3) ..
    house.hole(-10, -226, 18, 12, 7) .. gable(old, old, old.wall, old) .. weeds(-150, 14, 0.9, 4) ..
    weeds(-80, 14, 0.8, 9) .. weeds(20, 14, 0.8, 12) .. weeds(146, 14, 0.9, 7) ..
    leaves({ { -176, -20, 16, 26 } }, "old", 8, 9)
end

return harbour
