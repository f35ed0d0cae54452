-- The ambience of the mine's six places: music, sounds, and particles in the scenery above the first row, which scroll
-- with it.
local floats = { loop = true, seconds = 6, life = { 4, 7 }, speed = { 6, 22 }, area = { 620, 240 },
  alpha = { { 0, 0 }, { 0.25, 1 }, { 0.75, 0.8 }, { 1, 0 } } }

local function life(o)
  for key, value in pairs(floats) do o[key] = o[key] or value end
  return particles(o)
end

local all = {
  -- Dust in the lamplight
  life{ sprites = { "dot" }, colors = { "#FFF3C0", "#FFFFFF" }, rate = 6, size = { 4, 9 } },
  -- Drops from the ceiling, and glints on the crystals
  { life{ sprites = { "dot" }, colors = { "#FFFFFF", "#D6FBFF" }, rate = 1.4, life = { 1.1, 1.3 }, size = { 5, 8 },
      speed = 0, gravity = -380, area = { 560, 20 }, y = 130 },
    life{ sprites = { "spark" }, colors = { "#FFFFFF" }, rate = 1.6, life = { 0.8, 1.2 }, speed = 0, size = { 16, 30 },
      scale = { { 0, 0 }, { 0.4, 1, "outQuad" }, { 1, 0, "inQuad" } } } },
  -- Fireflies
  life{ sprites = { "glow" }, colors = { "#F6FF9A" }, rate = 4, size = { 20, 38 } },
  -- Windblown sand
  life{ sprites = { "dot" }, colors = { "#FFE7B4", "#FFFFFF" }, rate = 14, life = { 2.4, 3.6 }, speed = { 90, 160 },
    angle = { 172, 188 }, size = { 3, 7 } },
  -- Glitter on the sea
  life{ sprites = { "spark" }, colors = { "#FFFFFF" }, rate = 2.4, life = { 0.7, 1.1 }, speed = 0, size = { 12, 24 },
    area = { 560, 50 }, y = -14, scale = { { 0, 0 }, { 0.4, 1, "outQuad" }, { 1, 0, "inQuad" } } },
  -- Sparks from the fires
  life{ sprites = { "dot" }, colors = { "#FFB43A", "#FF8A3C" }, rate = 9, life = { 2, 3.4 }, speed = { 30, 60 },
    angle = { 75, 105 }, size = { 4, 9 }, y = -60 },
}

return each(6, function(place)
  return box{ "layout_000" .. place, MusicInTurn{ pieces = { "mine", "deep" }, ambience = "mine_" .. place },
    fill = 0,
    box{ "life", w = 680, h = 300, top = 160, all[place] } }
end)
