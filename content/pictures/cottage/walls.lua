-- Parts of the cottage's walls: windows with shutters and flowers, stones at the base.
local house = require "pictures/garden/house"

local walls = {}

local stones = { { "#E9DDCB", "#D5C6B2", "#F3E9DA" }, { "#B8B09F", "#A59D8C", "#C4BCAB" } }  -- new, old

-- Stones along the base of a wall
function walls.footing(x, y, count, look, first)
  return steps(count, function(i)
    return ball(x + i * 28, y + i % 2 * 2, 17, 11, stones[look.isOld and 2 or 1][(i + first) % 3 + 1] .. " #A8967F")
  end)
end

-- --- Windows. Origin: centre of the sill.

local function shutter(x, y, h)
  return at(x, y, solid(trace("M-10 4V#Q0 # 10 #V4Z", -h - 3, -h - 9, -h - 3), "#7FD6F5 #45B6E9 #2789C2",
    { depth = 4, shade = "#145680" }) ..
    line("M-5 -10H5M-5 -19H5M-5 -28H5M-5 -37H5", "#1F7DB5", 2.4, { opacity = 0.6 }))
end

local function flowerBox(x, y, w)
  return solid(trace("M# #H#L# # # #Z", x - w / 2 - 14, y + 6, x + w / 2 + 14, x + w / 2 + 9, y + 24, x - w / 2 - 9,
    y + 24), "#E0A063 #B9763F", { depth = 4 }) .. leaves({ { x, y + 2, w / 2 + 12, 9 } }, "green", 5, 8) ..
    each(7, function(n)
      local i = n - 4
      return ball(x + i * (w / 7 + 1), y - 3 - i % 2 * 6, 6.5, 6.5,
        i % 2 == 0 and "#FFE3EC #FF8FB5 #E0608C" or "#FFFFFF #FFE07A #FFB52E")
    end)
end

function walls.window(x, y, w, h, look)
  local left, right = x - w / 2, x + w / 2
  local drawn = area(left - 8, y - h - 8, w + 16, h + 16, 9, look.trim) ..
    flat(trace("M# #V#Q# # # #V#Z", left, y, y - h + 8, x, y - h - 8, right, y - h + 8, y), look.pane, "",
      { 0.9, 0, 0.2, 1 })
  local bars = line(trace("M# #V#M# #H#", x, y, y - h, left, y - h * 0.5, right), look.bars, 5)
  if look.isOld then
    return drawn .. bars .. house.board(x, y - h * 0.5 - 10, w * 1.48, 9) ..
      house.board(x, y - h * 0.5 + 13, w * 1.48, -12)
  end
  local gleam = flat(trace("M# # # #V#L# #Z", x + 2, y - 4, right - 4, y - h + 12, y - h + 26, x + 14, y - 4),
    "#FFFFFF", 'opacity="0.55"')
  return drawn .. gleam .. bars .. shutter(left - 17, y, h) .. shutter(right + 17, y, h) .. flowerBox(x, y, w)
end

return walls
