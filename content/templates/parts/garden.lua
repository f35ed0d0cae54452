-- A garden by its name: the neglected scenery, and above it the restored parts, each hidden until its stage is
-- complete. The origin is the corner of the 768 x 1536 that are visible on every screen; the pictures are larger, to
-- cover all aspect ratios. Its data are in two files:
--   places/NAME.lua  the pictures from back to front: name, x, y, width, height on the canvas, pixels per unit, and the
--                    name of the part if it differs from the picture's
--   gardens.lua      the parts in the order in which they are restored
-- `done` is the set of parts visible in previews, `alive` maps pictures to their animation.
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
