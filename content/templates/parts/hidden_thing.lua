-- A hidden thing at one of its places, on its shadow. `group` is that of its picture.
local outlines = include "parts/greenhouse_outlines"

-- The lowest place of its outline.
local function foot(name)
  local low, outline = 0, outlines[name]
  for i = 2, #outline, 2 do low = math.max(low, outline[i]) end
  return low
end

return function(group, thing, place, isLater)
  local name, w, h, wide = thing[1], thing[3], thing[3], thing.shadow
  if type(w) == "table" then w, h = table.unpack(w) end
  local left, top = place[1] - w / 2, place[2] - h / 2
  return {
    wide and picture{ sprite = "greenhouse:shadow", w = wide, h = wide * 0.25, left = place[1] - wide * 0.56,
      top = top + foot(name) - 2 - wide * 0.15 },
    picture{ name, sprite = group .. ":" .. name, left = left, top = top, hidden = isLater },
  }
end
