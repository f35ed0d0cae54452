-- The gardens that the player restores, one template each: the pictures, a sign for each part in ruins, and what
-- appears during a drag. parts/garden.lua explains the coordinates.
local garden, spot, life = include "parts/garden", include "parts/decor_spot", include "parts/garden_life"

-- Returns the pictures that belong to a part.
local function pictures_of(name, part)
  local pictures = {}
  for _, one in ipairs(include("parts/places/" .. name)) do
    if (one[7] or one[1]) == part then pictures[#pictures + 1] = one[1] end
  end
  return pictures
end

-- The edge along which restored pictures rise: soft, with a moving light and sparkles.
local function rising()
  return box{ "stageAnimPrefab", Clip{ softness = { 0, 34 } }, size = 100,
    box{ "light", Group{}, w = 100, h = 40,
      picture{ sprite = "rising_light", left = -12, right = -12 },
      row{ left = 0, right = 0, gap = 0, each(4, function(i)
        return box{ wide = true, h = 20, particles{ sprites = { "spark", "star" },
          colors = { "#FFB347", "#FFE27A", "#FFFFFF" }, loop = true, rate = 11 + 4 * (i * 3 % 4), seconds = 2, life = { 0.35, 0.7 },
          speed = { 30, 130 }, angle = { 40, 140 }, size = { 14, 32 }, spin = { -160, 160 }, area = { 90, 8 },
          scale = { { 0, 0.2 }, { 0.25, 1 }, { 1, 0 } } } }
      end) } } }
end

return each(include "parts/gardens", function(place)
  local name, done = place.name, {}
  for i = 1, 4 do done[place[i][1]] = true end
  return box{ name, Pointer{}, fill = 0,
    UiDecorLocation{ layers = { "location", "signs", "overlay" },
      stages = each(8, function(i) return "stage_" .. place[i][1] end) },
    garden(name, done, life[name]),
    box{ "signs", w = 768, h = 1536, scale = 0.8973, each(8, function(i)
      local part, x, y, icon = table.unpack(place[i])
      return box{ "stage_" .. part, UiDecorStage{ images = pictures_of(name, part) }, fill = 0,
        picture{ "restoreSpot", sprite = "spot_place", left = x - 75, top = y + 18, hidden = true },
        spot(x, y, "icons:" .. icon, i > 4 and i < 8 and "240", i < 7) }
    end) },
    box{ "overlay", fill = 0,
      picture{ "hintArrow", sprite = "hint_arrow", hidden = true },
      picture{ "dragActionIcon", sprite = "icons:hammer", size = 64, hidden = true } },
    template(rising()) }
end)
