-- A garden is complete: thanks, a reward, and the button to the next one.
local reward, evening = include "parts/reward", include "parts/evening"

return evening("WinDecorLocationCompleted", { y = 150, inside = {
  box{ w = 480, h = 522, picture{ "place", sample = "decor_win:cottage", size = 344, top = 65 },
    picture{ sprite = "decor_win:wreath", fill = 0 } },
  text{ "thanks", w = 600, wrap = true, size = 32, text = "@cottage" },
  row{ "rewards", RewardsPanel{}, gap = 18,
    sample = { reward("icons:energy_icon", "50"), reward("items:gift_1", nil, true),
      reward("icons:diamonds_icon", "15") } },
  template(reward(nil, nil, false, "rewardPrefab")),
  space{ h = 8 },
  button{ "btnOk", large = true, text = "@NEXT" },
} })
