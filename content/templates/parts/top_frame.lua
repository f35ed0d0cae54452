-- The top bar, shared by several screens.
local top, boost_switch = {}, include "parts/boost_switch"

-- Slides out with the other edges of the screen, and leads to the settings. `up` moves it upwards.
function top.bar(up, content)
  return box{ "topBar",
    UiTopPanel{ wholeWindows = { "WinGoldenPass", "WinMergeMiner", "WinMergeTournamentScore",
        "WinEndgameTournamentScore" },
      windowsBelow = { "WinBuyEnergy", "WinBuyEventEnergy", "WinShop" }, trackedWindows = { "WinBuyEnergy",
      "WinBuyEventEnergy", "WinShop", "WinDecorEarnCoins", "WinSettings", "WinGoldenPass" } },
    OffTheEdge{}, RectTransformAnim{ shiftVector = { 0, 80 } },
    Canvas{ sorted = true, order = 90 }, Group{}, w = 768, h = 98, top = 0,
    picture{ "flightGround", sprite = "popup", left = -2400, right = -2400, top = -200, h = 312, hidden = true },
    content,
    press{ "btnSettings", OpensWindow{ window = "WinSettings" }, sprite = "gear", icon = "icons:settings", inset = 7,
      right = 18, top = 24 - up } }
end

function top.level()
  return picture{ "xpInfo",
    XpPointsInfo{ label = "levelText", icon = ".", fillImage = "progress" }, sprite = "level", left = 18, top = 13, on = "pill", hidden = true, sample = true,
    picture{ "progress", sprite = "level_ring", fill = 0, fillKind = "around", part = 0.8 },
    text{ "levelText", size = 29, sample = "14" },
    picture{ "piece", sprite = "icons:xp_points_icon", size = 58, hidden = true } }
end

function top.energy(left)
  return counter{ "energyInfo", EnergyInfo{}, icon = "icons:energy_icon", left = left, top = 26,
    w = 169, sample = "86/150", hidden = true,
    EnergyBoostInfo{ progressBack = ".", energyIcon = "icon" },
    boost_switch{ "btnBoost", left = -27, y = -9, hidden = true },
    picture{ "infEnergyIcon", sprite = "icons:infinite_energy_icon", size = 40, hidden = true },
    text{ "energyTimerText", on = "lawn", size = 22, left = 47, bottom = -27, sample = "+1 in 1:20" } }
end

function top.gold(w)
  return counter{ "goldInfo", GoldInfo{}, w = w, sample = "1,250" }
end

function top.diamonds(w)
  return counter{ "diamondsInfo", DiamondsInfo{}, icon = "icons:diamonds_icon", w = w, sample = "48" }
end

return top
