-- A white plant stand.
local colors = require "pictures/greenhouse/colors"

local stand = { x = 84, y = 1092 }  -- centre of its foot
local boards = { -64, -226, -386, -536 }

-- The y of the surface of a shelf; the first one is the lowest
function stand.on(board) return stand.y + boards[board] end

local function board(y)
  return blur(4, area(-96, y + 12, 188, 14, 4, "#3A5A4A"), 0.35) ..
    solid(trace("M-90 #H90L98 #V#H-98V#Z", y - 10, y + 6, y + 16, y + 6), colors.whiteWood, { depth = 5 })
end

function stand.draw()
  local function post(x)
    return solid(trace("M# -560Q# -572 # -560V0H#Z", x - 8, x, x + 8, x - 8), colors.whiteWood, { depth = 4 })
  end
  return spot(-10, 2, 130, 22, "#4A2412", 0.55, 0.3) ..
    line("M-84 -536L84 -386M84 -536L-84 -386", "#E0CBA6", 5, { opacity = 0.8 }) .. post(-90) .. post(90) ..
    each(boards, board)
end

return stand
