-- A garden by its name: as it was found, and over it the restored parts, each hidden until it is done. It counts from
-- the corner of the 768 x 1536 that are always seen; its pictures reach further, so that they cover screens of every
-- shape. What belongs to it stands in two places:
--   places/NAME.lua  its pictures from the back to the front: name, x, y, width, height on the canvas, how many pixels
--                    a unit has, and the part that a picture belongs to if that is called differently
--   gardens.lua      its parts in the order in which they are restored
-- `done` names the parts that a sample shows, `alive` what moves in a picture, by the picture's name.
local always = { sky = true, ground = true, light = true, front_left = true, front_right = true }

return function(name, done, alive)
  return box{ "location", w = 768, h = 1536, scale = 0.8973, each(include("parts/places/" .. name), function(one)
    local isPart = not always[one[1]] or nil
    local own = alive and alive[one[1]] or {}
    if own.tracks then
      return picture{ one[1], left = one[2], top = one[3], w = one[4], h = one[5], hidden = isPart,
        sample = isPart and done[one[7] or one[1]],
        skeleton{ fill = 0, picture{ "body", sprite = name .. ":" .. one[1], pivot = own.pivot },
          clip{ "idle", seconds = own.seconds, loop = true, body = own.tracks } } }
    end
    return picture{ one[1], sprite = name .. ":" .. one[1], left = one[2], top = one[3], hidden = isPart,
      sample = isPart and done[one[7] or one[1]], own.inside }
  end) }
end
