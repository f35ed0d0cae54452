-- The card of the mine beside the orders: Bruno looks over its edge during the event. `sample`: show it in previews.
return function(sample)
  return box{ "mineCard", MergeMinerEventButton{ eventName = "event_merge_miner", button = "card" }, w = 124, h = 252, hidden = true, sample = sample,
    box{ "body", fill = 0, picture{ sprite = "mine_screen:miner", size = 108, top = -8 },
      press{ "card", sprite = "card_small", top = 98, w = 124, h = 142,
        picture{ sprite = "mine_screen:entrance", top = 9 },
        dot{ "notification", BadgeMultiple{ badgeName = "merge_miner_new_item", resetOnClick = false }, top = -10,
          right = -8, hidden = true, sample = sample },
        tag{ "timerGo", Pointer{}, label = "timerText", size = 20, bottom = -12, sample = "2d 14h" } } } }
end
