-- Shared by all places of the mine: the pieces of the fog, the shade below fog and rock, and the masks for items behind
-- walls.
local fog = require "pictures/mine/fog"

group{ "mine", quality = 90 }

local function piece(name, w, h, draw, isTile)
  begin()
  mark{ name, w = w, h = h, scale = not isTile and 1.2 or nil, tile = isTile, draw }
end

piece("fog_body", 300, 100, fog.body(), true)
piece("fog_top", 300, 50, fog.top(), true)
piece("fog_bottom", 300, 84, fog.bottom(), true)
piece("fog_left", 80, 100, fog.left(), true)
piece("fog_right", 80, 100, fog.right(), true)
for i = 1, 2 do piece("fog_corner_" .. i, 130, 120, fog.corner(i == 1 and 1 or 3)) end
for i = 1, 3 do piece("fog_peeping_" .. i, 150, 130, fog.peeping(i)) end

-- White, to be tinted and stretched below fog and rock: soft, and slightly smaller than its rectangle
begin()
mark{ "shade", w = 100, h = 100, scale = 0.5, corners = { 46, 46, 46, 46 }, margin = 16,
  blur(8, area(8, 16, 84, 80, 36, "#FFFFFF")) }

-- The visible part of a cell above a ledge, by where the ledge ends with a round corner: nowhere, left, right, both
for i, ends in ipairs{ { 66, 66 }, { 96, 66 }, { 66, 96 }, { 96, 96 } } do
  begin()
  mark{ "wall_mask_" .. i, w = 96, h = 96,
    flat("M0 0H96V" .. ends[2] .. "Q84 66 62 66H34Q12 66 0 " .. ends[1] .. "Z", "#FFFFFF") }
end
