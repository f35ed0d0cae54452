-- Compares what a tap produces normally and with the energy boost.
local boost_switch = include "parts/boost_switch"

local function tap(boosted, bolt, flower)
  return card{ sprite = boosted and "row_best" or "row", w = 470, h = 132, pad = { 16, 12, 16, 14 },
    row{ gap = 18, boost_switch{ boosted = boosted, bolt = bolt },
      picture{ sprite = "items:plant_1", size = 92 }, picture{ sprite = "arrow" },
      picture{ sprite = "slot", size = 96, picture{ sprite = flower, size = 84 } } } }
end

return window{ "WinEnergyBoostHelp", w = 600, title = "@TITLE", close = false, gap = 20,
  tap(false, "icons:energy_icon", "items:flowers_1"), tap(true, "icons:energy_icon2", "items:flowers_2"),
  text{ w = 470, wrap = true, size = 30, text = "@TEXT" },
  text{ on = "soft", wide = true, wrap = true, size = 26, text = "@WHERE" },
  button{ "btnOk", large = true, text = "@events:GOOD" },
}
