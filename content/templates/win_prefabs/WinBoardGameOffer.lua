-- Sells tickets for the picnic game, with a reward on top.
local celebration, reward = include "parts/celebration", include "parts/reward"
local answering_button = include "parts/answering_button"

return window{ "WinBoardGameOffer", w = 680, color = "teal", title = "@TITLE", gap = 20, pad = { 38, 62, 38, 40 },
  celebration(330, 520, { { -236, 96, 50, 14 }, { 236, 84, 44, -12 }, { 222, -60, 54, 8 }, { -226, -66, 40, -8 } },
    { picture{ sprite = "boardgame_offer_win:tickets", y = 6 },
      title{ "rollsText", size = 92, y = -118, sample = "600" } }),
  text{ wide = true, wrap = true, size = 30, text = "@TEXT" },
  grid{ "rewardsPanel", RewardsPanel{}, cell = { 144, 144 }, gap = { 18, 18 }, columns = 3, align = "center",
    sample = { reward("icons:energy_icon", "50"), reward "icons:parcel" } },
  template(reward(nil, nil, false, "rewardPrefab")),
  answering_button{ buys = true, label = "btnOkCaption", sample = "1.99" } }
