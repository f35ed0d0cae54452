-- Level and balances at the top of the screen.
local top = include "parts/top_frame"

return function()
  return top.bar(0, { top.level(), top.energy(123),
    row{ left = 321, top = 26, w = 353, h = 46, gap = 32, align = "left", top.gold(171), top.diamonds(150) } })
end
