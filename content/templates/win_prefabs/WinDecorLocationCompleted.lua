-- The last part of a garden is done: thanks, a reward, and on to the next.
local reward, celebration = include "parts/reward", include "parts/celebration"

return window{ "WinDecorLocationCompleted", w = 620, title = "@TITLE", close = false, gap = 18,
  celebration(374, 600, 460, { { -206, 118, 64, 12 }, { 208, 128, 52, -14 }, { 204, -110, 60, 10 },
    { -204, -104, 46, -10 } }, picture{ sprite = "decor_win:wreath", w = 340, h = 370 }),
  text{ wide = true, wrap = true, size = 29, text = "@THANKS" },
  row{ "rewards", RewardsPanel{}, gap = 16,
    sample = { reward("items:energy_3", "+50"), reward("items:gift_1", "+1", true),
      reward("items:diamonds_2", "+15") } },
  template(reward(nil, nil, false, "rewardPrefab")),
  button{ "btnOk", w = 360, text = "@NEXT" },
}
