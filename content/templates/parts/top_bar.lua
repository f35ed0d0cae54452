-- Level and currencies, at the top of the screen. Each appears when the player has something of it.
local boost_switch = include "parts/boost_switch"

return function()
  return box{ "topBar", UiTopPanel{}, OffTheEdge{}, RectTransformAnim{ shiftVector = { 0, 80 } },
    Canvas{ sorted = true, order = 90 }, Group{}, w = 768, h = 98, top = 0,
    picture{ "xpInfo", XpPointsInfo{ currency = "XpPoints", label = "levelText", icon = ".", fillImage = "progress" },
      sprite = "level", left = 18, top = 13, on = "pill", hidden = true, sample = true,
      picture{ "progress", sprite = "level_ring", fill = 0, fillKind = "around", part = 0.8 },
      text{ "levelText", size = 29, sample = "14" },
      picture{ "piece", sprite = "icons:xp_points_icon", size = 58, hidden = true } },
    counter{ "energyInfo", EnergyInfo{ currency = "Energy" }, icon = "icons:energy_icon", left = 123,
      top = 26, w = 165, sample = "86", hidden = true, EnergyBoostInfo{ progressBack = ".", energyIcon = "icon", boostOn = "boostOn", boostOff = "boostOff" },
      boost_switch{ "btnBoost", left = -18, y = -9, hidden = true },
      picture{ "infEnergyIcon", sprite = "icons:infinite_energy_icon", size = 40, hidden = true },
      text{ "energyTimerText", on = "lawn", size = 19, left = 47, bottom = -24, sample = "+1 in 1:20" } },
    row{ left = 321, top = 26, w = 353, h = 46, gap = 32, align = "left",  -- without gold the diamonds stand in its place
      counter{ "goldInfo", CurrencyCounter{ currency = "Gold", hidesNothing = true }, plus = false, w = 171,
        sample = "1,250", hidden = true },
      counter{ "diamondsInfo", CurrencyCounter{ currency = "Diamonds", hidesNothing = true },
        icon = "icons:diamonds_icon", plus = false, w = 150, sample = "48", hidden = true } },
    press{ "btnSettings", OpensWindow{ window = "WinSettings" }, sprite = "gear", icon = "icons:settings", inset = 7,
      right = 18, top = 24 },
    each(2, function(i)
      return row{ i == 1 and "boostOff" or "boostOn", Group{}, sprite = "popup", on = "pill", pad = { 22, 12, 22, 16 },
        gap = 8, y = -420, hidden = true, picture{ sprite = i == 1 and "icons:energy_icon" or "icons:energy_icon2", size = 44 },
        text{ text = i == 1 and "@common:ENERGY_BOOST_OFF" or "@common:ENERGY_BOOST_ON", size = 32 } }
    end),
  }
end
