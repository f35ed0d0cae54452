-- The fog over a closed part of the mine: banks of cloud, the nearer ones lower. Made of tiled pieces, so that it
-- covers any number of cells: a body, four edges that can begin and end anywhere, and four corners that hide their
-- ends.
local gems = require "pictures/mine/gems"

local fog = {}

-- Puffs { x, y, radius } as one shape with a white rim, above the shadow on what is behind (none if `isAlone`). `light`
-- is from 0 to 1; the rim is at the upper right, or at the upper left if `isLeft`.
local function bank(puffs, light, isAlone, isLeft)
  local path = each(puffs, function(one)
    local x, y, r = table.unpack(one)
    return trace("M# #a# # 0 1 1 # 0a# # 0 1 1 # 0Z", x - r, y, r, r * 0.84, 2 * r, r, r * 0.84, -2 * r)
  end)
  local function color(bright, dark) return mix(dark, bright, light) end
  return (isAlone and "" or behind(path, "#3E3178", -2, -7, ' opacity="0.2"')) ..
    shape(path, "#FFFFFF", { opacity = 0.95 }) ..
    at(isLeft and 2.5 or -1.5, 3.5, flat(path, color("#F3EEFF", "#E2DAFB") .. " " .. color("#D3C8F4", "#BFB2E8") .. " " ..
      color("#AC9FDE", "#988AD0"), "", fromAbove))
end

-- A row of puffs at a given y, which repeats after 300 units
local function row(y, seed)
  local chance, puffs = dice(seed), {}
  for i = 0, 5 do
    local x, up, size = i * 50 + chance(-9, 9), chance(-5, 5), chance(32, 42)
    for _, moved in ipairs{ -300, 0, 300 } do puffs[#puffs + 1] = { x + moved, y + up, size } end
  end
  return puffs
end

-- Two rows per 100 units, between two heights
local function rows(from, to)
  return every(50, from, to, function(y) return bank(row(y, y % 100 == 0 and 4 or 9), y % 100 == 0 and 1 or 0.45) end)
end

-- 300 x 100, tiled in both directions
function fog.body() return area(0, 0, 300, 100, 0, "#B1A4E0") .. rows(-100, 200) end
-- 300 x 50, above the body: nothing is behind its first row
function fog.top() return bank(row(50, 4), 1, true) end
-- 300 x 84, the nearest bank
function fog.bottom() return bank(row(44, 14), 1) end

-- 80 x 100, tiled downwards: the ends of the rows, each in front of the one behind it
local function ends(x, isLeft)
  return every(50, -100, 200, function(y)
    local isLight = y % 100 == 0
    return bank({ { x + (isLight and -5 or 4), y + 4, isLight and 35 or 31 } }, isLight and 0.9 or 0.5, false, isLeft)
  end)
end
function fog.left() return ends(43, true) end
function fog.right() return ends(40) end

-- 130 x 120 around (65, 60): a heap of puffs
function fog.corner(i)
  local near = i > 2 and 1 or 0.8
  return bank({ { 52, 46, 36 }, { 84, 44, 32 } }, near - 0.3, true) ..
    bank({ { 36, 66, 30 }, { 66, 70, 38 }, { 96, 66, 28 } }, near)
end

-- Objects that peep out between the banks: 150 x 130
local peeping = {
  function()
    return spot(75, 52, 74, 60, "#FFD6F8", 0.9) .. gems.group({ { 46, 92, 26, 66, -20 },
      { 104, 92, 26, 60, 20, "pink" }, { 75, 96, 32, 88, -2 } }, "violet")
  end,
  function() return spot(75, 52, 74, 62, "#FFE48A", 0.95) .. emoji("1f451", 75, 54, 92, { turn = 9 }) end,
  function() return spot(75, 50, 74, 62, "#C9FFF0", 0.9) .. emoji("1f5dd-fe0f", 75, 50, 84, { turn = 20 }) end,
}
function fog.peeping(i)
  return bank({ { 46, 64, 30 }, { 76, 56, 34 }, { 106, 64, 30 } }, 0.6, true) .. peeping[i]() ..
    bank({ { 30, 96, 27 }, { 62, 92, 32 }, { 96, 94, 30 }, { 122, 98, 24 } }, 1)
end

return fog
