-- The card of the weekly event beside the orders: its next reward and the progress. `sample`: show it in previews.
local gift = include "parts/gift"

return function(sample)
  return box{ "weekCard", CollectRewardsEventPanel{ eventName = "event_collect_rewards", button = "card" },
    w = 176, h = 252, hidden = true, sample = sample,
    box{ "body", fill = 0, picture{ sprite = "guests:hamster", size = 102, top = 0 },
      press{ "card", sprite = "card_week", top = 98, w = 176, h = 142,
        picture{ sprite = "slot", size = 74, top = 16, left = 86,
          row{ "rewardPanel", RewardsPanel{ rewardPrefab = "weekPrize" }, fill = 0, gap = -6,
            sample = gift("reward", 68, "items:fruit_4") } },
        progress{ "progressSlider", label = "infoText", color = "violet", w = 152, top = 96, value = 0.7,
          sample = "28 of 40" } },
      picture{ "basket", sprite = "icons:basket", size = 76, left = 12, top = 106 } },
    template(gift("weekPrize", 68)), template(picture{ "fruitPrefab", sprite = "items:fruit_6", size = 52 }) }
end
