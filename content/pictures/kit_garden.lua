-- Draws the frames of the main screen and its gardens.
group{ "kit" }

local colors = require "pictures/kit/colors"

panel{ "btn_play", 46, { fill = "#C9761A" }, { fill = "#FFE78A #FFC63F #FF9F1E", edge = "#D98214", line = 4 },
  { 5, edge = "#FFF6C8", line = 3, opacity = 0.8, radius = 41 },
  { 11, high = 0.3, radius = 30, fill = "#FFFFFF", opacity = 0.32 } }
mark{ "level_large", under = disc(105, 105, 104, "#3B2412"),
  disc(105, 105, 105, "#FFFFFF #FFF3DC") .. disc(105, 105, 96, "#FFE78A #FFB52E") .. disc(105, 105, 74, "#1F7DB5") ..
  disc(105, 107, 72, "#7FD9F7 #45B6E9 #2789C2") .. line("M52 82A58 58 0 0 1 94 50", "#FFFFFF", 9, { opacity = 0.5 }) }

-- Restoring a part: a drop that points at it, a ring on the ground, and an arrow between them
for name, look in sorted{ spot = { "#E9C48F", colors.cream }, spot_ready = { "#6CC93C", "#FBFFE8 #E3F7B8" } } do
  local drop = "M54 117Q49 108 38 103A53 53 0 1 1 70 103Q59 108 54 117Z"
  mark{ name, under = shape(drop, "#3B2412"),
    shape(drop, "#FFFFFF") .. disc(54, 53, 47, look[1]) .. disc(54, 53, 42, look[2]) }
end
mark{ "spot_place", oval(75, 48, 144, 90, "#FFFFFF", { opacity = 0.35 }) ..
  '<ellipse cx="75" cy="48" rx="71" ry="44" fill="none" stroke="#FFFFFF" stroke-width="5" stroke-dasharray="16 11" ' ..
  'stroke-linecap="round"/>' }
do
  local arrow = "M8 23H36V10Q36 2 43 7L70 28Q75 32 70 36L43 57Q36 62 36 54V41H8Q3 41 3 36V28Q3 23 8 23Z"
  mark{ "hint_arrow", under = shape(arrow, "#3B2412"),
    shape(arrow, "#FFFFFF", { more = 'stroke="#FFFFFF" stroke-width="7" stroke-linejoin="round"' }) ..
    shape(arrow, "#FFC24A #FF9A2E #F2761F", { from = 4, to = 60 }) }
end

mark{ "rising_light", area(12, 10, 72, 20, 10, "#FFF6B0", { blur = 5 }) ..
  area(16, 17, 64, 6, 3, "#FFFFFF", { blur = 0.8 }) }

-- The list of all gardens
panel{ "photo", 24, { fill = "#FFFFFF #FFF3DC", edge = "#E9C48F", line = 2.5 } }
panel{ "photo_cover", 16, { fill = "#33506B", opacity = 0.55 } }
