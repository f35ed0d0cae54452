-- The terrace in front of the castle: a balustrade, and steps down to the avenue. Origin: centre of the lowest step.
local ground = require "pictures/castle/ground"

local looks = {
  new = { stone = "#FFFDF2 #FDEBCB #E3BC95", top = "#FFFFFF #FFF3D9 #E7C79E", shade = "#8A4F6E", joints = "#D3A67C",
    riser = "#E6BE94 #D7A87C", tread = "#FFFDF4 #FFEFD2", edge = "#9C6A5C" },
  old = { isOld = true, stone = "#C9C0A9 #B0A58D #877B64", top = "#D0C8B2 #B4AA92 #8C816A", shade = "#3E342E",
    joints = "#7F7460", riser = "#8F8470 #786D5A", tread = "#C2B9A2 #A89D86", edge = "#4E463A" },
}
local rail, wallTop, wallFoot = -126, -88, -26  -- y relative to the lowest step
local gap, far = 96, 580                        -- distances of the wall's beginning and end from the centre

-- --- The wall

local function baluster(x, look)
  local y, neck = wallTop, wallTop - 24
  return solid(trace("M# #Q# # # #L# #L# #H#L# #L# #Q# # # #Z", x - 5, y, x - 10, y - 11, x - 4, y - 20, x - 3, neck,
    x - 5, rail + 8, x + 5, x + 3, neck, x + 4, y - 20, x + 10, y - 11, x + 5, y), look.stone,
    { depth = 4, shade = look.shade })
end

local function beam(from, to, y, h, look)
  return solid(trace("M# #H#V#H#Z", from, y, to, y + h, from), look.top, { depth = 4, shade = look.shade })
end

-- From its foot up to the rail; `w` is half its width
local function pillar(x, foot, look, w)
  return solid(trace("M# #V#H#V#Z", x - w, foot, rail - 2, x + w, foot), look.stone,
    { depth = 7, way = { 1, 0, 0, 0.2 }, shade = look.shade }) .. beam(x - w - 5, x + w + 5, rail - 9, 11, look) ..
    beam(x - w - 4, x + w + 4, foot - 9, 11, look)
end

-- Three rows of stones. A restored wall includes a strip of lawn that hides the weeds at its foot.
local function face(from, to, look)
  local chance = dice(7)
  local joints = each(3, function(row)
    local y, drawn = wallTop + row * 20, {}
    for x = from + row % 2 * 26, to, 52 do drawn[#drawn + 1] = trace("M# #V#", x + chance(-4, 4), y, y - 20) end
    return trace("M# #H#", from, y, to) .. table.concat(drawn)
  end)
  local fresh = blur(5, area(from - 20, wallFoot - 10, to - from + 40, 38, 8, ground.lawn:color(850)))
  return (look.isOld and "" or fresh) ..
    blur(5, area(from - 8, wallFoot - 8, to - from, 20, 8, "#1F5A35"), 0.45) ..
    solid(trace("M# #H#V#H#Z", from, wallTop, to, wallFoot, from), look.stone,
      { depth = 8, way = fromAbove, shade = look.shade }) .. line(joints, look.joints, 2, { opacity = 0.42 })
end

-- The old side has lost balusters and most of its rail.
local function side(from, to, look)
  local drawn, chance = { face(from, to, look), beam(from, to, wallTop - 7, 13, look) }, dice(12)
  for x = from + 14, to - 8, 25 do
    if not look.isOld or chance(0, 1) < 0.5 then drawn[#drawn + 1] = baluster(x, look) end
  end
  if look.isOld then
    for x = from + 20, to - 120, 190 do drawn[#drawn + 1] = beam(x, x + chance(70, 110), rail, 11, look) end
  else
    drawn[#drawn + 1] = beam(from, to, rail - 2, 13, look)
  end
  return table.concat(drawn)
end

-- --- Steps, wider towards the bottom

local function stairs(look)
  local spread = look.isOld and { 0, 116, 8 } or { -10, 150, 20 }
  return shadow(spread[1], 2, spread[2], spread[3], 0.5, 0.4) .. steps(7, function(i)
    local y, w = wallTop - 8 + i * 13.4, gap - 6 + i * 3.5
    return flat(trace("M# #H#V#H#Z", -w, y, w, y + 15, -w), look.riser, "", { 1, 0, 0, 0.3 }) ..
      flat(trace("M# #H#L# #H#Z", -w, y, w, w + 3, y + 7, -w - 3), look.tread, "", { 1, 0, 0, 0.3 }) ..
      line(trace("M# #H#", -w - 2, y + 8, w + 2), look.edge, 1.6, { opacity = 0.45 })
  end)
end

-- Slabs from the castle gate to the steps
local function forecourt()
  return flat("M-66 -126H66L88 -92H-88Z", "#FFFFFF #FFF3DA", "", fromAbove) ..
    flat("M-60 -126H60L81 -92H-81Z", "#F4D9AC #FBE8C6", "", fromAbove) ..
    line("M-22 -126L-28 -94M22 -126L28 -94M-70 -110H70", "#D3A878", 2.2)
end

-- --- Plants

-- A stone vase full of roses
local function vase(x, look)
  return at(x, rail - 9, solid("M-9 0H9L6 -8Q22 -14 22 -36H-22Q-22 -14 -6 -8Z", look.top,
    { depth = 6, shade = look.shade }) .. oval(0, -36, 50, 11, look.top) ..
    leaves({ { 0, -50, 27, 18 } }, "green", 5, 8) .. steps(9, function(i)
      return rose(-21 + i * 5.2, -50 - math.sin(i * 2.1) * 9 - (4 - math.abs(4 - i)) * 1.6, 6.4, i % 3 == 1)
    end))
end

-- The ovals of the bushes along the wall
local function bushes(size)
  local chance, list = dice(4), {}
  for x = -566, far, 74 do
    if math.abs(x) > gap + 60 then list[#list + 1] = { x + chance(-12, 12), -22, 32 * size, 17 * size } end
  end
  return list
end

local function blossoms(bush, i)
  local fill = i % 2 == 0 and "#FFFFFF #FFE9F0 #F0B4C6" or "#EBDFFF #B79BF0 #7C5CC6"
  return each({ -16, 0, 17 }, function(dx) return ball(bush[1] + dx, bush[2] - 8 + dx * i % 9, 5.5, 5.5, fill) end)
end

local function new()
  local look, green = looks.new, bushes(1)
  return forecourt() .. side(-far, -gap, look) .. side(gap, far, look) .. stairs(look) ..
    leaves(green, "green", 4, 9) .. each(green, blossoms) ..
    each({ -430, -268, 268, 430 }, function(x) return pillar(x, wallFoot + 4, look, 17) .. vase(x, look) end) ..
    each({ -gap - 14, gap + 14 }, function(x) return pillar(x, 6, look, 20) .. vase(x, look) end) ..
    emoji("1f408", 196, rail - 22, 52)
end

local function old()
  local look = looks.old
  return blur(2, flat("M-44 -122H44L70 -92H-70Z", "#B9A86A #A8955C"), 0.7) .. side(-far, -gap, look) ..
    side(gap, far, look) .. stairs(look) .. leaves(bushes(0.8), "old", 4, 9) ..
    pillar(-gap - 14, 4, look, 17) .. pillar(gap + 14, 4, look, 17) ..
    line("M-330 -84L-316 -62L-328 -50L-318 -32M214 -84L226 -66L216 -48M40 -60L52 -44L44 -30", look.edge, 3.5) ..
    steps(13, function(i)
      local x = -460 + i * 80
      return math.abs(x) > 120 and weeds(x, -14, 0.62, i + 1) or weeds(x * 0.7, -20 - i % 3 * 20, 0.5, i + 1)
    end) .. solid(pebble(-52, -12, 18, 10, 0.2, 4), look.stone, { depth = 5 })
end

return { old = old, new = new }
