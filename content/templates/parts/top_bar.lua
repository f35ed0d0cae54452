-- Level and balances at the top of the screen.
local top, boost_switch = include "parts/top_frame", include "parts/boost_switch"

local function energy()
  return counter{ "energyInfo", EnergyInfo{ currency = "Energy" }, icon = "icons:energy_icon", left = 123, top = 26,
    w = 169, sample = "86/150", hidden = true,
    EnergyBoostInfo{ progressBack = ".", energyIcon = "icon", boostOn = "boostOn", boostOff = "boostOff" },
    boost_switch{ "btnBoost", left = -22, y = -9, hidden = true },
    picture{ "infEnergyIcon", sprite = "icons:infinite_energy_icon", size = 40, hidden = true },
    text{ "energyTimerText", on = "lawn", size = 22, left = 47, bottom = -27, sample = "+1 in 1:20" } }
end

-- A message that announces the new energy per tap.
local function change(name, icon, key)
  return row{ name, Group{}, sprite = "popup", on = "pill", pad = { 22, 12, 22, 16 }, gap = 8, y = -420, hidden = true,
    picture{ sprite = icon, size = 44 }, text{ text = key, size = 32 } }
end

return function()
  return top.bar(0, { top.level(), energy(),
    row{ left = 321, top = 26, w = 353, h = 46, gap = 32, align = "left", top.gold(171), top.diamonds(150) },
    change("boostOff", "icons:energy_icon", "@common:ENERGY_BOOST_OFF"),
    change("boostOn", "icons:energy_icon2", "@common:ENERGY_BOOST_ON") })
end
