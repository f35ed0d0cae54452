-- The pieces of the mine's boards: ground, cells, rocks, edges.
local gems, rock = require "pictures/mine/gems", require "pictures/mine/rock"
local tools = require "pictures/mine/tools"

local board = {}

-- A cell, recessed into the ground: it has a dark upper rim. `i` is 1 or 2, alternating.
function board.cell(colors, i)
  return area(0, 0, 96, 96, 17, colors.rim) .. area(0, 2.5, 96, 93.5, 17, colors.cell[i]) ..
    edge(1.5, 4, 93, 90.5, 15, "#FFFFFF", 2, { opacity = 0.16 })
end

-- A boulder in its cell, with pebbles at its foot. Slightly larger than the cell.
function board.rock(colors, i)
  local pebbles = { { 6, 88, 17, 13 }, { 92, 90, 13, 10 }, { 90, 12, 12, 9 } }
  return blur(5, area(-8, 12, 96, 88, 34, colors.shade), 0.5) ..
    rock.boulder(50, 46, 50, 47, colors, i * 11 + 3) .. (i < 4 and rock.heap({ pebbles[i] }, colors, i * 5) or "")
end

-- Four boulders that can be tiled: 200 x 200
function board.rocks(colors)
  return steps(4, function(i)
    return rock.boulder(i % 2 * 100 + 50, i // 2 * 100 + 46, 50, 47, colors, i * 17 + 5)
  end) .. rock.heap({ { 100, 98, 20, 15 } }, colors, 3)
end

-- Boulders that form the side of the board: 120 x 300, can be tiled downwards
function board.side(colors)
  local dark = rock.dimmed(colors, 0.06, 0.86)
  local function column(list, from)
    return each(list, function(one, i)
      return each({ 0, -300, 300 }, function(moved)
        return rock.boulder(one[1], one[2] + moved, one[3], one[4], dark, from + i)
      end)
    end)
  end
  return column({ { 58, 50, 49, 46 }, { 62, 146, 48, 48 }, { 58, 246, 50, 48 } }, 20) ..
    column({ { 24, 98, 20, 16 }, { 98, 196, 18, 15 }, { 25, 298, 21, 17 } }, 40)
end

-- A row of small boulders above or below the board: 960 x 84
function board.ledge(colors)
  local chance = dice(7)
  return blur(7, area(20, 34, 920, 34, 17, colors.shade), 0.6) .. steps(16, function(i)
    return rock.boulder(i * 58 + 46 + chance(-5, 5), 40 + chance(-5, 5), chance(32, 39), chance(23, 28), colors, i + 60)
  end) .. steps(8, function(i)
    return rock.boulder(i * 112 + 84 + chance(-16, 16), 62 + chance(-3, 3), chance(14, 20), chance(10, 14), colors,
      i + 90)
  end)
end

-- --- Plants on the rock: two kinds for each place, around (50, 60)

local function cluster(color) return function() return gems.cluster(50, 62, 0.95, color) end end
local function set(code, size, turn)
  return function()
    return spot(46, 62 + size * 0.1, size * 0.46, 12, "#1C1430", 0.5, 0.3) ..
      emoji(code, 50, 66 - size * 0.42, size, { turn = turn })
  end
end

board.plants = {
  lamps = { cluster "teal", cluster "pink" },
  lake = { cluster "violet", cluster "blue" },
  hollow = {
    function()
      return spot(50, 54, 62, 44, "#D6FF9C", 0.4) .. emoji("1f344", 38, 40, 56) ..
        emoji("1f344", 70, 54, 36, { turn = 12 })
    end,
    function()
      return leaves({ { 50, 54, 40, 22 } }, "green", 4, 11) .. daisy(36, 44, 1, "#FFFFFF") ..
        daisy(64, 50, 0.9, "#FFD3E2")
    end,
  },
  bones = { set("1f335", 78), set("1f9b4", 70, 30) },
  cove = { set("1fab8", 74), set("1f41a", 60, -12) },
  temple = {
    function()
      return leaves({ { 50, 54, 40, 24 } }, "deep", 4, 11) .. rose(34, 46, 8) .. rose(60, 40, 9) ..
        rose(68, 58, 7, true)
    end,
    set("1f3fa", 76),
  },
}

function board.plant(colors, i) return board.rock(colors, 4) .. board.plants[colors.name][i]() end

-- A lamp on a boulder without its light, which is animated
function board.lamp(colors)
  if colors.name == "temple" then
    return board.rock(colors, 4) .. tools.plate(26, 42, 48, 16, "gold", 7) .. emoji("1f525", 50, 22, 58)
  end
  return board.rock(colors, 4) .. tools.lamp(50, 26, 1.15, nil, 0.4)
end

return board
