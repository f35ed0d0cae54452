-- A checked blanket on the lawn, 1152 x 1712. Other pictures use its pattern, too.
local blanket = {}

local red = "#F4735A"

-- Stripes in both directions over an area, stronger where they cross. `wide` is the width of a stripe.
function blanket.checks(x, y, w, h, wide)
  return steps(math.ceil(w / wide / 2), function(i)
    return area(x + i * 2 * wide, y, wide, h, 0, red, { opacity = 0.4 })
  end) .. steps(math.ceil(h / wide / 2), function(i)
    return area(x, y + i * 2 * wide, w, wide, 0, red, { opacity = 0.4 })
  end)
end

local function meadow()
  local chance = dice(3)
  return area(0, 0, 1152, 420, 0, "#A6DF6C #7CC95B") .. each(44, function(i)
    local x, y = (i % 11 + chance(0.1, 0.9)) * 104, (i // 11 + chance(0.1, 0.9)) * 50
    return grass(x, y, 0.7, i, 0.8) .. (i % 3 == 0 and daisy(x + 24, y - 6, 0.9, wildColor(i // 3)) or "")
  end)
end

local function folds()
  return each({ { 60, 1500, 420, 1320 }, { 700, 1640, 1160, 1380 }, { 20, 330, 300, 250 }, { 760, 300, 1150, 380 } },
    function(one, i)
      local x1, y1, x2, y2 = table.unpack(one)
      return blur(16, line(trace("M# #Q# # # #", x1, y1, (x1 + x2) / 2, y1 - 20, x2, y2),
        i % 2 == 0 and "#FFFFFF" or "#8E2A1C", 34), i % 2 == 0 and 0.3 or 0.14)
    end)
end

-- Its upper edge, with a seam and small bows, is at 204. Bows and checks continue in the mirrored copies beside it.
function blanket.draw()
  local bow = 1152 / 23
  local path = trace("M# 1740V204", -bow) .. trace("a# 22 0 0 1 # 0", bow / 2, bow):rep(25) .. "V1740Z"
  return meadow() .. blur(8, behind(path, "#2F6A2A", -6, -7), 0.6) .. flat(path, "#FFF9EE #FFF1DC") ..
    cut(path, blanket.checks(-18, 168, 1188, 1584, 36) ..
      line("M-10 214H1170", "#FFFFFF", 4, { opacity = 0.9, more = 'stroke-dasharray="12 9"' }) .. folds() ..
      spot(1000, 200, 800, 700, "#FFFBE0", 0.45) .. spot(100, 1700, 800, 500, "#8E2A3C", 0.3))
end

return blanket
