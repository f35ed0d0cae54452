-- The wreath of roses around the picture of a finished garden: see `round` of canvas.lua.
local cos, sin, pi = math.cos, math.sin, math.pi

group{ "decor_win", quality = 92 }

local radius = 130  -- of the wreath

local function roses()
  local chance = dice(6)
  return steps(41, function(i)
    local angle, far = 2 * pi * i / 41 + chance(-0.05, 0.05), radius + chance(-19, 19)
    return rose(far * cos(angle), far * sin(angle), chance(9, 15), i % 3 == 0)
  end)
end

-- A bow: two hanging ends, two loops and a knot.
local function bow()
  local ends, loops = "#FF9A76 #F2653F #C9431F", "#FFB08C #F67C55 #D94F2C"
  return solid("M-4 134L-44 176L-26 178L-20 194L10 146Z", ends, { depth = 6 }) ..
    solid("M4 134L44 176L26 178L20 194L-10 146Z", ends, { depth = 6 }) ..
    solid("M0 134Q-58 92 -64 128Q-62 164 0 138Z", loops, { depth = 8 }) ..
    solid("M0 134Q58 92 64 128Q62 164 0 138Z", loops, { depth = 8 }) ..
    ball(0, 135, 14, 13, "#FFC3A3 #F2653F #C9431F")
end

local function wreath()
  local green = {}
  for i = 1, 22 do
    local angle = 2 * pi * (i - 1) / 22
    green[i] = { radius * cos(angle), radius * sin(angle), 30, 30 }
  end
  local below = blur(6, '<circle r="128" cy="7" fill="none" stroke="#3B2412" stroke-width="44"/>', 0.35)
  return below .. leaves(green, "green", 7, 13) .. roses() .. bow()
end

begin()
mark{ "wreath", w = 340, h = 370, at(170, 168, wreath()) }
