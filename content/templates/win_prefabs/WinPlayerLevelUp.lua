-- A new level, and what comes with it.
local reward, celebration = include "parts/reward", include "parts/celebration"

return window{ "WinPlayerLevelUp", w = 600, title = "@TITLE", sample = "Welcome to level 15",
  close = false, gap = 22,
  celebration(290, 580, 380, { { -186, 72, 62, 14 }, { 188, 84, 50, -12 }, { 176, -80, 64, 8 },
    { -174, -86, 46, -8 } },
    picture{ sprite = "level_large", on = "pill", scale = 1.15,
      text{ "levelValue", size = 94, y = 4, sample = "15" } }),
  text{ wide = true, wrap = true, size = 29, text = "@THANKS" },
  row{ "rewards", RewardsPanel{}, gap = 16,
    sample = { reward("items:energy_3", "+20"), reward("items:diamonds_2", "+5"), reward("items:parcel_1", "+1") } },
  template(reward(nil, nil, false, "rewardPrefab")),
  button{ "btnOk", w = 300, text = "@GOOD" },
}
