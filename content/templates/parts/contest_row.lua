-- A row in the table of a tournament: rank, face, name, points, and the chest for that rank. Takes the row's name, and
--   class       the component that fills it
--   icon        of the points
--   own         whether it is the player's row
--   sample      { rank, guest, name, points, chest, trophy }
local place = include "parts/contest_place"

-- Stars that fly up when the player's row has reached a higher rank.
local function landed()
  return particles{ "landed", hidden = true, count = 26, seconds = 0.1, area = { 640, 50 },
    sprites = { "star", "spark", "dot" }, colors = { "#FFD23F", "#FFFFFF", "#FFA726" },
    life = { 0.5, 0.9 }, speed = { 60, 180 }, size = { 12, 28 }, spin = { -180, 180 }, drag = 2,
    alpha = { { 0, 1 }, { 0.6, 1 }, { 1, 0 } } }
end

return function(p)
  local sample = p.sample or {}
  return box{ p[1], component(p.class){}, w = 704, h = 90,
    box{ "content", fill = 0,
      picture{ "raycastBlocker", sprite = p.own and "row_own" or "row", clicks = true,
        fill = p.own and { 0, 0, 0, 0 } or { 2, 3, 2, 3 } },
      row{ fill = 0, pad = { 16, 0, 18, 0 }, gap = 12,
        place{ size = { 58, 68 }, disc = "place", discSize = 50, letters = 27, place = sample[1],
          rosette = function(i) return picture{ sprite = "contests:rank_" .. i } end },
        portrait{ own = p.own, sample = sample[2] and "guests:" .. sample[2] },
        text{ "playerNameText", wide = true, align = "left", size = 28, fit = true, sample = sample[3] },
        row{ w = 130, gap = 6, align = "left", picture{ sprite = p.icon, size = 38 },
          text{ "scoreText", wide = true, align = "left", size = 27, fit = true, sample = sample[4] } },
        press{ "rewardsPanel", RewardObjectChest{}, w = 72, h = 72,
          sprite = "treasure:reward4", sample = sample[5] and "treasure:reward" .. sample[5],
          p.trophy and picture{ "trophyIcon", sprite = "icons:trophy", size = 34, right = -8, bottom = -4,
            hidden = true, sample = sample[6] } } } },
    p.own and landed() }
end
