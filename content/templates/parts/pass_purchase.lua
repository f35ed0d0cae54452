-- The purchase window of a pass. Takes the window's name and class, `picture`, 560 x 320, and `icon`, the kind of
-- energy. The window's text ENERGY_BONUS contains the increase of the energy limit.
local light, answering_button = include "parts/light", include "parts/answering_button"

local function line(icon, content)
  return row{ wide = true, h = 60, gap = 16, align = "left", pad = { 14, 0, 14, 0 },
    picture{ sprite = icon, size = 52 }, content }
end
local function words(key, name, sample)
  return text{ name or "caption", wide = true, align = "left", fit = true, size = 28, text = key, sample = sample }
end

return function(p)
  local name = p[1]
  return window{ name, class = "WinPassPurchase", w = 680, color = "violet", title = "@events:PASS_TITLE", gap = 18, pad = { 38, 62, 38, 40 },
    box{ w = 560, h = 330, light(520, "#FFD65C", "#FFF3B0"), picture{ sprite = p.picture, y = -4 },
      time{ "timerPanel", label = "timerText", color = "violet", bottom = -14, sample = "2d 14h" } },
    column{ sprite = "band_violet", wide = true, gap = 4, pad = { 8, 12, 8, 12 },
      line("icons:gift", words "@events:PASS_PRIZES"),
      line(p.icon or "icons:energy_icon", words(nil, "energyBonusText", p.energy)),
      line("kit:tick", words "@events:PASS_REACHED") },
    answering_button{ buys = true, label = "btnOkCaption", color = "gold", sample = "4.99" } }
end
