-- The top bar of the picnic game: energy, tickets with an info button, diamonds.
local top = include "parts/top_frame"

return function()
  return top.bar(0, { top.energy(40),
    counter{ "ticketsPanel", BGTopPanelHelper{}, icon = "icons:ticket", plus = false, label = "ticketsText", left = 256,
      top = 26, w = 198, sample = "270",
      box{ "btnPanel", Pointer{}, Button{ soundClick = "preload:menu_click" }, left = 0, right = 0,
        top = -21, bottom = -21 },
      press{ "btnInfo", sprite = "info", right = 3, w = 40, h = 40 } },
    row{ left = 502, top = 26, w = 160, h = 46, align = "left", top.diamonds(160) } })
end
