-- Plants of the greenhouse. Origin of each: where it grows out of the earth.
local colors = require "pictures/greenhouse/colors"
local cos, sin, pi = math.cos, math.sin, math.pi

local plants = {}

local lobes = "C20 -140 38 -130 49 -113Q34 -108 20 -100Q40 -102 58 -98C66 -84 68 -72 67 -60Q44 -66 22 -62Q46 -56 " ..
  "64 -46C60 -24 46 -6 22 0Q6 2 0 -14"
local leaf = "M0 -150" .. lobes .. "Q-6 2 -22 0C-46 -6 -60 -24 -64 -46Q-46 -56 -22 -62Q-44 -66 -67 -60" ..
  "C-68 -72 -66 -84 -58 -98Q-40 -102 -20 -100Q-34 -108 -49 -113C-38 -130 -20 -140 0 -150Z"
local veins = "M0 -8V-138M50 -30Q26 -44 0 -30Q-26 -44 -50 -30M54 -82Q28 -84 0 -66Q-28 -84 -54 -82" ..
  "M38 -116Q20 -116 0 -100Q-20 -116 -38 -116"

local greens = { "#A8E070 #4FA858 #236B4E", "#8FD668 #3B9350 #1C5B47", "#C4EE86 #6ABC56 #2F8A4A" }

-- A large leaf with deep cuts
function plants.leaf(x, y, size, turn, kind)
  return at(x, y, solid(leaf, greens[kind], { depth = 9, shade = "#0F3F38", way = { 0.9, 0, 0.2, 1 } }) ..
    line(veins, "#D9F5A0", 3, { opacity = 0.5 }), size, turn)
end

-- Large leaves on their stems: { x, y, size, turn, kind } each, from back to front
function plants.swiss(list)
  return each(list, function(one)
    return line(trace("M0 0Q# # # #", one[1] * 0.2, one[2] * 0.7, one[1], one[2]), "#3B8F4B", 6)
  end) .. each(list, function(one) return plants.leaf(table.unpack(one)) end)
end

-- A fern frond: small leaves on both sides of an arc
local function frond(dx, dy, size, color)
  local list = steps(15, function(i)
    local t = (i + 1) / 15
    local x, y = dx * t, dy * (2 * t - t * t * 1.25)
    local long = size * sin(pi * (0.12 + 0.86 * t)) + 3
    local lean = dx < 0 and -18 or 18
    return at(x, y, oval(0, -long * 0.5, 5.5, long, color) .. oval(0, long * 0.5, 5.5, long, color), 1, lean * t)
  end)
  return line(trace("M0 0Q# # # #", dx * 0.45, dy * 0.95, dx, dy * 0.75), "#2F7A4A", 3) .. list
end

function plants.fern(size)
  return each({ { -92, 10, 1 }, { 92, 6, 1 }, { -84, -46, 2 }, { 86, -50, 2 }, { -52, -84, 3 }, { 56, -88, 3 },
    { -8, -100, 3 } }, function(one)
    return frond(one[1] * size, one[2] * size, 15 * size,
      ({ "#4FA858 #236B4E", "#7CC95B #3B9350", "#B4E474 #5BB152" })[one[3]])
  end)
end

-- Long, narrow, upright leaves
function plants.blades(size, seed)
  local chance = dice(seed)
  return each(9, function(i)
    local lean, high = (i * 4 % 9 - 4) * 9 * size + chance(-3, 3), chance(70, 104) * size
    return solid(trace("M# 0Q# # # #Q# # # 0Z", -6 * size, lean * 0.3 - 9 * size, -high * 0.6, lean, -high,
      lean * 0.3 + 9 * size, -high * 0.55, 6 * size), i % 2 == 0 and "#E9F7A8 #8FD668 #3B9350" or
      "#A8E070 #4FA858 #236B4E", { depth = 3, shade = "#0F3F38" })
  end)
end

-- --- The lemon tree

local crown = { { -62, -300, 74, 66 }, { 66, -318, 78, 70 }, { 0, -372, 92, 72 }, { 4, -278, 96, 56 } }
local fruits = { { -92, -268, 0 }, { -34, -248, 1 }, { 44, -246, 0 }, { 104, -282, 1 }, { -60, -330, 1 },
  { 18, -312, 0 }, { 84, -352, 0 }, { -20, -396, 1 }, { 52, -408, 0 }, { -112, -322, 0 } }

local function lemon(x, y, isPale)
  return oval(x - 3, y + 5, 30, 24, "#1C5B47", { opacity = 0.4 }) ..
    at(x, y, ball(0, 0, 14.5, 12, isPale and "#FFFBC4 #FFE45E #E8A91E" or "#FFF6A0 #FFD33C #DE9416") ..
      ball(14, 1, 4, 3.6, "#FFE45E #E8A91E"), 1, isPale and 62 or 78) .. oval(x + 3, y - 15, 16, 7, "#8FD668")
end

function plants.lemonTree()
  return solid("M-13 4Q-8 -90 -14 -170L-56 -250L-40 -258L-4 -204L44 -268L58 -258L14 -170Q9 -90 14 4Z", colors.bark,
    { depth = 7, shade = "#3A1F12" }) ..
    leaves(crown, "green", 14, 25) .. each(fruits, function(one) return lemon(one[1], one[2], one[3] == 1) end)
end

local function ivyLeaf(x, y, size, turn, kind)
  return at(x, y, flat("M0 -11Q4 -6 11 -5Q12 5 0 13Q-12 5 -11 -5Q-4 -6 0 -11Z", greens[kind]) ..
    line("M0 -7V9", "#D9F5A0", 1.2, { opacity = 0.5 }), size, turn)
end

-- Single leaves along a stem through points { x, y, size }; `blossom` is a colour
function plants.vine(list, seed, blossom)
  local chance = dice(seed)
  local function between(a, b)
    local count = math.ceil(math.sqrt((a[1] - b[1]) ^ 2 + (a[2] - b[2]) ^ 2) / 5)
    return steps(count, function(n)
      local t = n / count
      local x, y, size = a[1] + (b[1] - a[1]) * t, a[2] + (b[2] - a[2]) * t, (a[3] + (b[3] - a[3]) * t) / 16
      local away = chance(-15, 15) * size
      return ivyLeaf(x + away, y + chance(-12, 16) * size, size, chance(-60, 60), math.floor(chance(1, 3.99))) ..
        (blossom and n % 5 == 2 and petals(x - away, y + chance(-8, 12), 4.6, 4.6, 3.6, blossom, n * 20) or "")
    end)
  end
  return line(smooth(list), "#3B7A4A", 4) ..
    each(#list - 1, function(i) return between(list[i], list[i + 1]) end)
end

-- --- Hanging plants

-- A braid of garlic. Origin: where it hangs.
function plants.garlic()
  return line("M0 0V60", "#D9B078", 5) .. each({ { -9, 34, 20 }, { 9, 42, -20 }, { -8, 60, 14 }, { 8, 70, -14 },
    { 0, 88, 0 } }, function(one) return emoji("1f9c4", one[1], one[2], 34, { turn = one[3] }) end)
end

-- Herbs hung upside down to dry: stalks, a ribbon, blossoms. Origin: where they hang.
function plants.bunch(color, seed)
  local chance = dice(seed)
  return line("M0 0V18M-7 22L7 22", "#9C6630", 4) .. each(9, function(i)
    local lean = (i - 5) * 4.6
    return line(trace("M# 14L# 64", lean * 0.3, lean), "#6FA05A", 2.4) .. each(4, function(n)
      return ball(lean + chance(-3, 3), 42 + n * 8 + chance(-3, 3), 4.6, 5.6, color)
    end)
  end) .. solid("M-9 18H9V28H-9Z", "#FFA07A #F67C55 #D94F2C", { depth = 2 })
end

-- A basket on three ropes, `long` below the hook, which is the origin
function plants.basket(long, seed, blossom)
  local chance = dice(seed)
  local crownOf = { { 0, long - 12, 62, 24 }, { -44, long + 14, 26, 30 }, { 40, long + 22, 24, 38 },
    { -10, long + 10, 40, 18 } }
  local blossoms = each(26, function()
    local oval = crownOf[math.floor(chance(1, 4.99))]
    local angle, far = chance(0, 2 * pi), math.sqrt(chance(0, 0.9))
    local x, y = oval[1] + oval[3] * far * cos(angle), oval[2] + oval[4] * far * sin(angle)
    return petals(x, y, 4, 3.6, 3.6, blossom, chance(0, 70)) .. disc(x, y, 2.2, "#FFE07A")
  end)
  return line(trace("M0 0L-44 #M0 0L44 #M0 0V#", long, long, long), "#9C6630", 3) ..
    solid(trace("M-52 #H52Q48 # 0 #Q-48 # -52 #Z", long, long + 50, long + 52, long + 50, long), colors.wicker,
      { depth = 8 }) .. leaves(crownOf, "green", seed, 13) .. blossoms
end

return plants
