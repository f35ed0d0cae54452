-- Small pictures for panels, buttons and texts.
group{ "icons", quality = 92 }

local function icon(name, code, size) mark{ name, size or 64, size or 64,
  emoji(code, (size or 64) / 2, (size or 64) / 2, size or 64) } end

-- Currencies, with the names used by rewards
icon("energy_icon", "26a1")
mark{ "energy_icon2", 64, 64, emoji("26a1", 22, 31, 50) .. emoji("26a1", 40, 33, 58) }  -- while the energy boost is on
mark{ "event_energy_icon", 64, 64, require("pictures/finds/spark")(32, 32, 64) }
icon("diamonds_icon", "1f48e")
icon("gold_icon", "1fa99")
icon("xp_points_icon", "2b50")
mark{ "infinite_energy_icon", 64, 64, emoji("26a1", 27, 28, 54) .. emoji("267e-fe0f", 45, 46, 34) }

-- What buttons lead to
icon("shop", "1f6d2")
icon("garden", "1f3e1")
icon("tasks", "1f4d6")
icon("bag", "1f392")
icon("settings", "2699-fe0f")
icon("clock", "23f0")
icon("lock", "1f512")
icon("key", "1f511")
icon("sparkle", "2728")
icon("gift", "1f381")
icon("parcel", "1f4e6")
icon("sound", "1f50a")
icon("music", "1f3b5")
icon("vibration", "1f4f3")
icon("bell", "1f514")
icon("video", "1f3ac")
mark{ "no_ads", 64, 64, emoji("1f3ac", 30, 32, 56) .. disc(47, 47, 16, "#FFFFFF") ..
  disc(47, 47, 12.5, "#FF9A76 #F2653F") .. line("M42 42L52 52M52 42L42 52", "#FFFFFF", 4) }
icon("cloud", "2601-fe0f")
icon("heart", "2764-fe0f")
icon("trophy", "1f3c6")
mark{ "person", 64, 64, disc(32, 22, 14, "#8FD0F0 #4DA6DC") ..
  shape("M6 60C6 32 58 32 58 60Z", "#8FD0F0 #3F97D0", { from = 38, to = 60 }) }
icon("balloon", "1f388")
icon("piggy", "1f437")
icon("bulb", "1f4a1")
do  -- for the picnic game, and for the second rewards of a season
  local picnic, festival = require "pictures/picnic/ticket", require "pictures/festival/ticket"
  mark{ "ticket", 64, 64, at(32, 33, picnic.draw(), 0.26, -4) }
  mark{ "pass", 64, 64, at(32, 33, festival.draw(emoji("1f451", 0, -4, 170)), 0.146, -4) }
end
icon("pick", "26cf-fe0f")
icon("seedling", "1f331")
icon("hammer", "1f528")
icon("bucket", "1faa3")
icon("plant", "1fab4")
icon("books", "1f4da")
icon("blossom", "1f338")
icon("basket", "1f9fa")
icon("die", "1f3b2")
do  -- replace offers by new ones
  local arrows = "M14 36A19 19 0 0 1 46 17M50 28A19 19 0 0 1 18 47"
  local tips = "M40 5L52 18L35 22ZM24 59L12 46L29 42Z"
  mark{ "refresh", 64, 64, line(arrows, "#FFFFFF", 14) .. line(tips, "#FFFFFF", 9) .. line(arrows, "#2E9FDB", 8) ..
    shape(tips, "#45B6E9", { more = 'stroke="#2E9FDB" stroke-width="3" stroke-linejoin="round"' }) }
end
mark{ "tasks_today", 64, 64, emoji("1f4cb", 30, 32, 62) .. disc(49, 49, 13.5, "#FFFFFF") ..
  disc(49, 49, 11, "#8EDB53 #4BAE2E") .. line("M43.6 49.6L47.4 53.2L54.4 45", "#FFFFFF", 3.6) }
