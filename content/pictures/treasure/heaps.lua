-- Coins, diamonds and bolts, single and in heaps.
local heaps = {}

-- --- Pieces, `size` wide around their centre. The rotation "flat" lays them on their side.

local function flatCoin(x, y, size)
  return at(x, y, oval(0, 13, 96, 46, "#C9720F") .. area(-48, 0, 96, 13, 0, "#E28A1C") ..
    oval(0, 0, 96, 46, "#FFD768 #FFB02E") .. oval(0, 1, 74, 33, "#F0951C") .. oval(0, 3, 74, 31, "#FFC043 #FFB02E"),
    size / 100)
end

local pieces = {}
function pieces.gold(x, y, size, turn)
  return turn == "flat" and flatCoin(x, y, size) or emoji("1fa99", x, y, size, { turn = turn })
end
function pieces.diamonds(x, y, size, turn)
  return emoji("1f48e", x, y, size, { turn = turn == "flat" and 14 or turn })
end
function pieces.energy(x, y, size, turn)
  return emoji("26a1", x, y, size, { turn = turn == "flat" and -24 or turn })
end
function pieces.goldAndDiamonds(x, y, size, turn)
  local isDiamond = math.floor(x * 3 + y * 5) % 4 == 0
  return (isDiamond and pieces.diamonds or pieces.gold)(x, y, size, turn)
end

-- --- Heaps

-- A pile of coins, each slightly offset from the one below, with the lowest at y
function heaps.pile(x, y, size, count)
  return steps(count, function(i)
    return flatCoin(x + (i * 7 % 5 - 2) * 0.9, y - i * size * 0.15, size)
  end)
end

-- A hill of pieces, `w` wide, with its foot at y. The rear rows are drawn first.
function heaps.hill(piece, y, w, size, rows)
  return each(rows, function(n)
    local row = rows + 1 - n
    local count = math.max(1, math.floor((w - size * 0.4 * row) / (size * 0.56)) - row + 2)
    return each(count, function(i)
      local x = (i - (count + 1) / 2) * size * 0.56
      return piece(x, y - (row - 1) * size * 0.42 - (1 - (2 * x / w) ^ 2) * size * 0.24, size,
        (i + row) % 3 == 0 and "flat" or (i * 37 + row * 53) % 70 - 35)
    end)
  end)
end

heaps.pieces = pieces
return heaps
