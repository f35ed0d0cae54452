-- The piggy bank that looks in from the right when an order has added diamonds to it. `sample`: show it in previews.
return function(sample)
  return box{ "piggyCard", PiggyBankPanel{}, w = 176, h = 204, top = 64, right = 10, hidden = true, sample = sample,
    picture{ sprite = "card_gold", w = 176, h = 98, bottom = 0 },
    picture{ sprite = "large:piggy", size = 128, top = 0 },
    progress{ "progressSlider", label = "progressText", color = "gold", w = 130, x = 12, bottom = 24, value = 0.3,
      sample = "45/150" },
    picture{ "diamondIcon", sprite = "icons:diamonds_icon", size = 50, left = 4, bottom = 17 } }
end
