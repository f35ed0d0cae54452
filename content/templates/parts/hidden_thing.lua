-- A hidden object at one of its places, with its shadow. `group` contains its picture. If it has several places, it is
-- a set, of which the search keeps one.
local outlines = include "parts/greenhouse_outlines"

-- The y of the lowest point of its outline.
local function foot(name)
  local low, outline = 0, outlines[name]
  for i = 2, #outline, 2 do low = math.max(low, outline[i]) end
  return low
end

-- Converts the outline to coordinates around its centre, y up, and adds its area.
local function polygon(name, w, h)
  local outline, points, area = outlines[name], {}, 0
  for i = 1, #outline, 2 do points[#points + 1] = { outline[i] - w / 2, h / 2 - outline[i + 1] } end
  for i, point in ipairs(points) do
    local after = points[i % #points + 1]
    area = area + (point[1] * after[2] - after[1] * point[2]) / 2
  end
  return Polygon{ polyPaths = { points }, Area = math.abs(area) }
end

return function(group, thing, number)
  local name, w, h, wide, place = thing[1], thing[3], thing[3], thing.shadow, thing[3 + number]
  if type(w) == "table" then w, h = table.unpack(w) end
  local left, top, isOneOfSome = place[1] - w / 2, place[2] - h / 2, thing[5] ~= nil
  local item = isOneOfSome and name .. "_" .. number or name
  return {
    wide and picture{ item .. "_shadow", sprite = "greenhouse:shadow", w = wide, h = wide * 0.25,
      left = place[1] - wide * 0.56, top = top + foot(name) - 2 - wide * 0.15 },
    picture{ item, SceneItemSprite{}, polygon(name, w, h), sprite = group .. ":" .. name, left = left, top = top,
      thing.hard and HOSettingsBase{ difficulty = thing.hard, groupName = thing.group or "",
        setName = isOneOfSome and name or "" } },
  }
end
