-- A reward with a message.
local reward = include "parts/reward"

return window{ "WinRewardNoCap", w = 600, title = "@TITLE", color = "gold", close = false, gap = 26,
  text{ "infoText", wide = true, wrap = true, size = 30, sample = "From Rosie, for the long way." },
  grid{ "rewards", RewardsPanel{}, cell = { 144, 144 }, gap = { 18, 18 }, columns = 3, align = "center",
    sample = { reward("icons:gold_icon", "250"), reward("icons:diamonds_icon", "5") } },
  template(reward(nil, nil, false, "rewardPrefab")),
  button{ "btnOk", large = true, text = "@common:BTN_CLAIM" },
}
