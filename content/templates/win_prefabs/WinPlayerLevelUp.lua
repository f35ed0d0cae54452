-- A new level and its rewards.
local reward, celebration = include "parts/reward", include "parts/celebration"

return window{ "WinPlayerLevelUp", w = 692, title = "@TITLE", sample = "Welcome to level 15",
  close = false, gap = 22,
  celebration(290, 540, { { -186, 72, 62, 14 }, { 188, 84, 50, -12 }, { 176, -80, 64, 8 },
    { -174, -86, 46, -8 } },
    picture{ sprite = "level_large", on = "pill", scale = 1.15,
      text{ "levelValue", size = 94, y = 4, w = 124, fit = true, sample = "15" } }),
  text{ "thanks", wide = true, wrap = true, size = 30, text = "@LATER_1" },
  row{ "rewards", RewardsPanel{}, gap = 12,  -- up to four
    sample = { reward("icons:energy_icon", "20"), reward("icons:diamonds_icon", "5"), reward "items:parcel_1" } },
  template(reward(nil, nil, false, "rewardPrefab", nil, true)),
  button{ "btnOk", large = true, text = "@GOOD" },
}
