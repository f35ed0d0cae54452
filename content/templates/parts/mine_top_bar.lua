-- The top bar of the mine: event energy and diamonds.
local top = include "parts/top_frame"

return function()
  return top.bar(9, {
    counter{ "eventEnergyInfo", EventEnergyInfo{}, icon = "icons:event_energy_icon", left = 86,
      top = 17, w = 226, sample = "62/100", hidden = true,
      picture{ "infEnergyIcon", sprite = "icons:infinite_energy_icon", size = 40, hidden = true },
      text{ "energyTimerText", on = "lawn", size = 21, left = 47, bottom = -25, sample = "+1 in 1:20" } },
    row{ left = 400, top = 17, w = 212, h = 46, align = "left", top.diamonds(212) } })
end
