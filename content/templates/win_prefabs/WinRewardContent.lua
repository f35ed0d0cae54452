local reward = include "parts/reward"

return column{ "WinRewardContent", WinRewardContent{ closesOutside = true }, Group{}, WindowScaleAnimation{},
  sprite = "row", pad = 18, gap = 10, on = "cream", clicks = true,
  text{ size = 26, text = "@TITLE" },
  row{ "rewardsPanel", RewardsPanel{}, gap = 12, sample = { reward("icons:gold_icon", "250"), reward "items:gift_1" } },
  template(reward(nil, nil, false, "rewardPrefab")),
}
