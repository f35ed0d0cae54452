-- The fence along the lower edge, open in the middle, with a gate in the gap: an arch of roses. Origin of the fence:
-- ground level; of the gate: the centre between its posts.
local canvas = require "pictures/garden/canvas"
local colors = require "pictures/garden/colors"
local lawn = require("pictures/cottage/ground").lawn
local cos, sin, pi = math.cos, math.sin, math.pi

local fence = {}

local function picket(x, y, high, fill, lean)
  return at(x, y, solid(trace("M-13 0V#Q0 # 13 #V0Z", -high, -high - 22, -high), fill,
    { depth = 5, shade = "#8A5A2C" }), 1, lean)
end

-- --- Old: leaning or missing pickets, fallen boards, weeds

local function oldPickets(chance)
  local drawn = {}
  for x = -180, 950, 34 do
    local isGap = x >= 268 and x <= 530
    if not isGap and chance(0, 1) < 0.62 then
      drawn[#drawn + 1] = picket(x, chance(-2, 6), chance(38, 64), "#BFB196 #9C8D72 #7B6D56", chance(-11, 11))
    end
  end
  return table.concat(drawn)
end

local function fallenBoards()
  return each({ { -130, -40, 4 }, { 60, -34, -7 }, { 210, -26, 12 }, { 600, -40, -5 }, { 740, -26, 8 } },
    function(one)
      return at(one[1], one[2], solid("M-70 -6H70V6H-70Z", "#A99A7E #85765C", { depth = 4 }), 1, one[3])
    end)
end

local function highWeeds(chance)
  local drawn = {}
  for x = -190, canvas.right, 40 do
    if x < 290 or x > 510 then
      drawn[#drawn + 1] = weeds(x + chance(-10, 10), 12, chance(0.8, 1.2), x + 300)
    end
  end
  return table.concat(drawn)
end

function fence.old()
  local chance = dice(14)
  return oldPickets(chance) .. fallenBoards() .. highWeeds(chance)
end

-- --- Restored: white pickets in front of a flowering hedge

local function hedge(from, to)
  local chance, crown, blossoms = dice(9), {}, {}
  for x = from + 6, to - 12, 46 do crown[#crown + 1] = { x, -52 + chance(-4, 4), 34, 52 } end
  for x = from + 10, to - 10, 52 do
    local y = -78 + chance(-16, 10)
    blossoms[#blossoms + 1] = ball(x, y, 6.5, 6.5, colors.paleBlossom) ..
      ball(x + 17, y + 9, 6, 6, "#FFD3E2 #FF8FB5 #D9588A")
  end
  return leaves(crown, "deep", 5, 14) .. table.concat(blossoms)
end

local function rail(from, to, y)
  return solid(trace("M# #H#V#H#Z", from, y, to, y + 13, from), "#F8EBD6 #D9C09A", { depth = 4 })
end

local function half(from, to)
  local drawn = { faded(0.45, blur(6, area(from - 10, -6, to - from, 22, 10, "#1F5A35"))), lawn:strip(from, to),
    hedge(from, to), rail(from, to, -64), rail(from, to, -24) }
  for x = from + 14, to - 8, 37 do drawn[#drawn + 1] = picket(x, 4, 80, "#FFFFFF #FBF1DF #DCC5A0") end
  for x = from + 10, to, 31 do drawn[#drawn + 1] = tuft(x, 12, 0.9, "#4FA850") end
  return table.concat(drawn)
end

function fence.new() return half(-196, 276) .. half(516, 964) end

-- --- The gate

local radius, spring = 112, -176  -- the arch, and the y at which it begins

local function gateLeaves()
  local list = {}
  for i = 0, 14 do
    local angle = pi * i / 14
    list[#list + 1] = { -radius * cos(angle), spring - (radius - 4) * sin(angle), 29, 26 }
  end
  for i = 0, 4 do
    list[#list + 1] = { -radius - 2, -160 + i * 36, 25 - i * 2, 25 }
    list[#list + 1] = { radius + 2, -160 + i * 36, 25 - i * 2, 25 }
  end
  return leaves(list, "green", 4, 12)
end

-- 38 roses along the arch, the others down both posts
local function gateRoses()
  local chance = dice(31)
  return steps(59, function(i)
    local x, y
    if i < 38 then
      local angle, far = pi * (i + chance(-0.3, 0.3)) / 37, radius + chance(-20, 22)
      x, y = -far * cos(angle), spring - far * sin(angle)
    else
      x, y = (i % 2 == 0 and -1 or 1) * radius + chance(-18, 18), -168 + (i - 38) * 8
    end
    return rose(x, y, chance(8, 13) * (i < 38 and 1 or 0.85), i % 3 == 0)
  end)
end

local function sign()
  return line("M-34 -272V-236M34 -272V-236", "#8C5A33", 3.5) ..
    solid("M-52 -238H52Q60 -238 60 -230V-206Q60 -198 52 -198H-52Q-60 -198 -60 -206V-230Q-60 -238 -52 -238Z",
      colors.wood, { depth = 6 }) .. emoji("2764-fe0f", 0, -218, 26)
end

function fence.gate()
  local posts = each({ -radius, radius }, function(x)
    return solid(trace("M# 8V-190H#V8Z", x - 13, x + 13), "#FFFFFF #F3E6D0 #CDB48C",
      { depth = 6, way = { 1, 0, 0, 0 } })
  end)
  return shadow(-radius - 8, 6, 52, 14, 0.6, 0.3) .. shadow(radius - 6, 6, 52, 14, 0.6, 0.3) .. posts ..
    gateLeaves() .. gateRoses() .. sign()
end

return fence
