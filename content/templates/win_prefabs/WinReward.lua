-- A reward that is collected with one tap.
local reward, evening = include "parts/reward", include "parts/evening"

return evening("WinReward", { y = 120, inside = {
  picture{ "present", sprite = "treasure:chest_open", w = 430, h = 430 },
  grid{ "rewards", RewardsPanel{}, cell = { 144, 144 }, gap = { 18, 18 }, columns = 4, align = "center",
    sample = { reward("icons:gold_icon", "250"), reward("icons:diamonds_icon", "5"),
      reward("icons:energy_icon", "50") } },
  template(reward(nil, nil, false, "rewardPrefab")),
  space{ h = 8 },
  button{ "btnOk", large = true, text = "@common:BTN_CLAIM" },
} })
