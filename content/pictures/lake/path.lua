-- The path from the viewer to the bridge.
local way = require "pictures/garden/way"

local path = {}

local middle = way.through{ { 378, 1146, 64 }, { 384, 1230, 68 }, { 394, 1330, 72 }, { 392, 1440, 78 },
  { 384, 1540, 84 }, { 380, 1650, 92 }, { 378, 1780, 100 } }
local stones = { "#FFFAF0 #EFE6DA", "#F3ECE4 #DCD3CC", "#FFFDF6 #F3EADB", "#E9E6EC #CFCBD8", "#FBEFE0 #E6D6C2" }

function path.new()
  local chance, flowers = dice(5), { "#FFFFFF", "#E6DAFF", "#FFE07A" }
  return middle:bed("#C9B08C #B39A78", "#E6D6BC #D3C0A4") ..
    cut(middle:track(5), middle:paved(1150, 0.26, chance, stones, "#8E8A9A")) .. each(26, function(i)
      local y, side = 1166 + i * 17, i % 2 == 0 and 1 or -1
      local x, half = middle:at(y)
      return tuft(x + side * (half + chance(2, 10)), y, chance(0.9, 1.3), "#4FA850") ..
        (i % 3 == 0 and daisy(x + side * (half + 16), y, 1.2, flowers[i // 3 % 3 + 1]) or "")
    end)
end

function path.old()
  local chance = dice(7)
  return middle:worn() .. each(8, function(i)
    local y = 1150 + i * 54
    local x, half = middle:at(y)
    return weeds(x + chance(-half, half) * 0.6, y, 0.8, i) ..
      ball(x + chance(-half, half) * 0.5, y + 24, half * 0.25, half * 0.13, "#CFC6B2 #AFA48C #8C816A")
  end)
end

return path
