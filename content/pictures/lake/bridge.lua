-- The bridge from the near bank to the island: planks between posts with a rope.
local way = require "pictures/garden/way"
local water = require "pictures/lake/water"
local middle = water.bridge

local bridge = {}

local wood = { new = { "#FFD7A2 #EDB272 #C98A4C", "#FFCF94 #E5A563 #BF7E42", "#FFDDB0 #F0BA80 #CF9256" },
  old = { "#BDA27C #98805E #745F45" } }

-- A plank across the bridge, `w` to both sides of its centre
local function plank(x, y, w, high, fill, turn, isOld)
  local form = trace("M# 0L# 0 # # # #Z", -w, w, w + 0.6, high - 3, -w - 0.6, high - 3)
  return at(x, y, at(0, 3 + w * 0.05, flat(form, isOld and "#4F4238" or "#8C4F22")) .. flat(form, fill) ..
    line(trace("M# 2H#", -w + 4, w - 4), "#FFFFFF", 1.6, { opacity = isOld and 0.15 or 0.45 }) ..
    disc(-w + 8, high * 0.45, w * 0.035, "#7A4A28") .. disc(w - 8, high * 0.45, w * 0.035, "#7A4A28"), 1, turn)
end

local function planks(isOld)
  local chance, text, y = dice(5), {}, 714
  local fills = isOld and wood.old or wood.new
  while y < 1156 do
    local x, w = middle:at(y)
    local high = w * 0.3
    local isMissing = isOld and (chance(0, 1) < 0.4 or y < 722)
    local turn = isOld and chance(-9, 9) * (y < 1080 and 1 or 0.3) or chance(-0.6, 0.6)
    local fill = fills[math.floor(chance(1, #fills + 0.99))]
    if not isMissing then text[#text + 1] = plank(x, y, w, high, fill, turn, isOld) end
    y = y + high
  end
  return table.concat(text)
end

-- Posts along one side with a rope between them; `list` contains their y on the canvas
local function rail(side, list)
  local posts, ropes, lastX, lastY = "", "", nil, nil
  for _, y in ipairs(list) do
    local x, w = middle:at(y)
    local high, thick = w * 1.15, w * 0.13
    x = x + side * (w + 2)
    local hook = y - high * 0.86
    if lastX then
      ropes = ropes .. trace("M# #Q# # # #", lastX, lastY, (lastX + x) / 2, (lastY + hook) / 2 + w * 0.42, x, hook)
    end
    lastX, lastY = x, hook
    posts = posts .. oval(x - thick, y + 5, thick * 4, thick * 1.6, "#0F5C78", { opacity = 0.35 }) ..
      solid(trace("M# #V#H#V#Z", x - thick, y + 8, y - high, x + thick, y + 8), "#FFFFFF #F8EBD6 #CDB085",
        { depth = thick * 0.8, way = { 1, 0, 0, 0 } }) ..
      ball(x, y - high - thick * 0.6, thick * 1.35, thick * 1.3, "#9BE1F8 #4FBBEA #2583BE")
  end
  return line(ropes, "#B98A54", 7) .. line(ropes, "#FFF1D6", 4.4) .. posts
end

function bridge.new()
  local posts = { 726, 788, 858, 938, 1030, 1136 }
  local overWater = way.through{ middle[1], middle[2], middle[3], middle[4], { 394, 800, 36 }, { 398, 772, 34 } }
  return within(overWater:track(34), 7, water.draw()) ..
    cut(water.shore, blur(7, at(-20, 20, flat(middle:track(0), "#0F5C78")), 0.45)) ..
    cut("M0 722H800V1180H0Z", at(0, 9, flat(middle:track(-3), "#7A4524"))) .. planks(false) .. rail(-1, posts) ..
    rail(1, posts)
end

function bridge.old()
  local posts = { { 900, -1, -12 }, { 980, 1, 9 }, { 1080, -1, 7 }, { 820, 1, -8 } }
  return cut("M0 740H800V1090H0Z", blur(6, at(-10, 8, flat(middle:track(-8), "#5E4E2C")), 0.5)) ..
    planks(true) .. each(posts, function(one)
      local x, w = middle:at(one[1])
      return at(x + one[2] * (w - 6), one[1], solid("M-6 6V-36Q0 -42 6 -36V6Z", "#A08866 #7C674C", { depth = 3 }), 1,
        one[3])
    end) ..
    weeds(340, 1010, 0.6, 4) .. weeds(402, 1070, 0.7, 9)
end


return bridge
