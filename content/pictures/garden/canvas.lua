-- The canvas of a garden: 1152 x 1712, to cover all screens. The central 768 x 1536 are always visible; coordinates are
-- relative to their upper left corner.
local nature = require "pictures/garden/nature"

local canvas = { left = -192, top = -88, right = 960, bottom = 1624 }
canvas.w, canvas.h = canvas.right - canvas.left, canvas.bottom - canvas.top

-- A picture on the canvas: { name, x, y, width, height, pixels per unit }, and the function that draws it
function canvas.piece(one, draw)
  local name, x, y, w, h, scale = table.unpack(one)
  begin()
  mark{ name, w = w, h = h, scale = scale, at(-x, -y, draw()) }
end

-- The preview of a garden in the list of gardens: a section `w` wide of a drawing, with rounded corners
function canvas.preview(name, x, y, w, draw)
  group{ "decor_location_previews", quality = 90 }
  begin()
  local frame = "M18 0H342A18 18 0 0 1 360 18V194A18 18 0 0 1 342 212H18A18 18 0 0 1 0 194V18A18 18 0 0 1 18 0Z"
  local scale = 360 / w
  mark{ name, w = 360, h = 212, scale = 1.5, cut(frame, at(-x * scale, -y * scale, draw(), scale)) }
end

-- The picture in the wreath for a finished garden: a round section of a drawing, given by its centre and radius
function canvas.round(name, part, draw)
  group{ "decor_win", quality = 92 }
  begin()
  local x, y, radius = table.unpack(part)
  local scale = 122 / radius
  mark{ name, w = 244, h = 244, cut("M0 122A122 122 0 0 1 244 122A122 122 0 0 1 0 122Z",
    at(122 - x * scale, 122 - y * scale, draw(), scale)) }
end

-- All pictures of a garden, by its list in templates/parts/places/. The ground picture includes all old parts. A
-- restored part is a picture on top, which covers the old part completely and includes fresh ground.
--   old, new             functions that draw each part on the canvas, before and after its restoration
--   sky, ground, light   functions that draw them; isOpaque: the ground picture includes the sky
--   flower               the emoji in the lower corners, out of focus
--   small                the section for the preview: x, y, width
--   round                the section for the wreath: x and y of the centre, radius
function canvas.garden(name, garden)
  local list = require("templates/parts/places/" .. name)
  local function all(drawers)
    return each(list, function(one) return drawers[one[1]] and drawers[one[1]]() end)
  end
  local always = {
    sky = garden.sky,
    ground = function() return (garden.isOpaque and garden.sky() or "") .. garden.ground() .. all(garden.old) end,
    light = garden.light,
    front_left = function() return nature.corner(1, garden.flower) end,
    front_right = function() return nature.corner(2, garden.flower) end,
  }
  group{ name, quality = 90 }
  for _, one in ipairs(list) do
    local draw = always[one[1]] or garden.new[one[1]]
    if not draw then error(("the garden doesn't draw \"%s\" of places/%s.lua"):format(one[1], name), 2) end
    canvas.piece(one, draw)
  end
  local function restored() return garden.sky() .. garden.ground() .. all(garden.new) end
  local x, y, w = table.unpack(garden.small)
  canvas.preview(name, x, y, w, restored)
  if garden.round then canvas.round(name, garden.round, restored) end
end

return canvas
