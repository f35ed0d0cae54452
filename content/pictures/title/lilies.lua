-- The pond from above: calm water with lilies, for loading screens between scenes.
local canvas = require "pictures/garden/canvas"

local lilies = {}

-- A round leaf with a notch and light veins. `r` is its radius.
local function leaf(x, y, r, turn)
  local form = "M0.2 0L0.99 -0.14A1 1 0 1 0 0.99 0.14Z"
  local veins = steps(7, function(i)
    local angle = math.rad(42 + 46 * i)
    return trace("M0 0L# #", 0.82 * math.cos(angle), 0.82 * math.sin(angle))
  end)
  return at(x - r * 0.07, y + r * 0.11, blur(0.05, flat(form, "#0F5C78"), 0.3), r, turn) ..
    at(x, y, flat(form, "#CDF28A #86D05E #4BA85A") .. line(veins, "#E4F9B0", 0.035, { opacity = 0.6 }), r, turn)
end

-- A ring of petals, the first one rotated by `turn` degrees from the top
local function ring(count, long, fill, turn)
  local petal = solid(trace("M0 0C# # # # 0 #C# # # # 0 0Z", -long * 0.36, -long * 0.3, -long * 0.3, -long * 0.82,
    -long, long * 0.3, -long * 0.82, long * 0.36, -long * 0.3), fill, { depth = 0.05, way = fromAbove, dark = 0.3 })
  return steps(count, function(i) return at(0, 0, petal, 1, turn + 360 * i / count) end)
end

function lilies.flower(x, y, r)
  return at(x, y, ring(8, 1, "#FFB3CF #F4679B #D23F7C", 10) .. ring(7, 0.76, "#FFE3EE #FF9DC0 #E8588C", 30) ..
    ball(0, 0, 0.23, 0.23, "#FFF3B0 #FFC93C #E8931F"), r)
end

function lilies.leafWithFlower(r) return leaf(0, 0, r, 20) .. lilies.flower(0, 0, r * 0.49) end

-- The spinner: a round pond, 140 wide
function lilies.turning()
  return disc(0, 0, 68, "#FFFFFF") .. disc(0, 0, 64, "#1B7FC4") .. spot(0, 0, 64, 64, "#7BE7F0", 0.95, 0.3) ..
    '<circle r="55" fill="none" stroke="#FFFFFF" stroke-width="3.5" opacity="0.5"/>' .. lilies.leafWithFlower(45)
end

function lilies.water()
  local rings = each(6, function(i)
    return string.format('<circle cx="384" cy="800" r="%d" fill="none" stroke="#FFFFFF" stroke-width="%d" ' ..
      'opacity="%.2f"/>', 130 + 80 * i + 14 * i * i, 14 + 4 * i, 0.3 - 0.045 * i)
  end)
  return area(canvas.left, canvas.top, canvas.w, canvas.h, 0, "#A9EDEA #6FD7E2 #46BEDB #2FA6D0") ..
    spot(640, 60, 760, 620, "#FFFFFF", 0.55) .. blur(7, rings) ..
    blur(3, leaf(150, -14, 110, 100) .. leaf(36, 112, 150, 20) .. lilies.flower(36, 112, 62) ..
      leaf(-120, 260, 120, 300) .. leaf(860, 210, 110, 100) .. leaf(-10, 1540, 110, 330) .. leaf(560, 1560, 96, 250) ..
      leaf(722, 1450, 170, 200) .. lilies.flower(722, 1450, 74) .. leaf(880, 1330, 120, 150))
end

return lilies
