-- The card of the daily tasks beside the orders: how many are done, and the remaining time. It turns gold, with a gift
-- instead of the bar, when a reward can be collected. `sample`: show it in previews.
return function(sample)
  return box{ "dailyCard", PanelButton{}, w = 124, h = 252, hidden = true, sample = sample,
    box{ "body", fill = 0, picture{ sprite = "guests:mouse", size = 102, top = 0 },
      press{ "backImage", sprite = "daily", top = 98, w = 124, h = 142,
        box{ "progressPanel", fill = 0, text{ size = 25, top = 34, text = "@events:TODAY" },
          progress{ "progressSlider", label = "progressText", color = "green", w = 104, top = 74, value = 0.34,
            sample = "1 of 3" } },
        box{ "progressPanelCompleted", fill = 0, hidden = true, picture{ sprite = "icons:gift", size = 84, y = 2 } },
        tag{ "timePanel", Pointer{}, label = "timerText", size = 20, bottom = -12, sample = "5:07:12" } },
      picture{ sprite = "icons:tasks_today", size = 50, right = -4, top = 72 } } }
end
