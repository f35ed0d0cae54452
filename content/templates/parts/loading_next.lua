-- The loading screen after the startup. For short waits, such as before an ad, the screen only darkens and a water lily
-- turns. Scripts can also show calm water behind a progress bar. It is a child of the bar, so both are hidden together.
local wide = include "parts/wide"

return function() return box{ "loading_next", Canvas{ sorted = true, order = 30000 }, LoadingScreen{}, fill = 0,
  box{ "lsFastObject", fill = 0, hidden = true,
    picture{ "lsFastBackImage", sprite = "white", tint = "#2B1A0C", fill = 0, clicks = true },
    picture{ "lsFastSpinner", ImageSpinner{}, sprite = "loading:turning" } },
  box{ "lsObject", fill = 0,
    swim{ "lsBar", w = 480, y = -60, sample = 0.62,
      wide{ sprite = "loading:calm", w = 1152, h = 1712, y = 60, clicks = true },
      picture{ sprite = "loading:logo_small", y = 150 } },
    text{ "lsCaption", on = "blue", size = 30, y = -130, w = 600, fit = true, sample = "Off to the garden" },
    text{ "lsInfoText", on = "blue", size = 22, y = -168, w = 600, fit = true } },
} end
