-- What the player was given, to be taken with one tap.
local reward, celebration = include "parts/reward", include "parts/celebration"

return window{ "WinReward", w = 600, title = "@TITLE", color = "gold", close = false, gap = 26,
  celebration(200, 460, 300, { { -186, 42, 56, 14 }, { 188, 54, 46, -12 }, { 176, -50, 58, 8 }, { -174, -56, 42, -8 } },
    picture{ sprite = "icons:gift", size = 170 }),
  grid{ "rewards", RewardsPanel{}, cell = { 156, 164 }, gap = { 16, 16 }, columns = 3, align = "center",
    sample = { reward("icons:gold_icon", "250"), reward("icons:diamonds_icon", "5"), reward("icons:energy_icon", "50") } },
  template(reward(nil, nil, false, "rewardPrefab")),
  button{ "btnOk", w = 300, text = "@TAKE" },
}
