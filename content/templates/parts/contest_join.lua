-- The invitation to a tournament: how many points it takes to enter, and how many the player has. Takes the window's
-- name and class, and
--   group       its pictures, among them "event_image"
--   icon        of the points
--   ready, or need and have   samples of its texts, in which ICON stands for the icon
local answering_button = include "parts/answering_button"

return function(p)
  local name = p[1]
  local function filled(words) return words and words:gsub("ICON", '<sprite name="' .. p.icon .. '">') end
  return window{ name, w = 732, color = "teal", title = "@" .. name .. ":TITLE", info = true,
    gap = 22, pad = { 34, 30, 34, 38 },
    picture{ "backImage", sprite = p.group .. ":event_image",
      time{ "timerPanel", label = "timerText", color = "teal", bottom = -14, sample = "1d 22h" } },
    space{ h = 2 },
    text{ "text", wide = true, wrap = true, size = 30, sample = filled(p.ready or p.need) },
    text{ "text2", wide = true, wrap = true, size = 26, on = "soft", sample = filled(p.have) },
    answering_button{ sample = p.ready and "Take part" or "OK" } }
end
