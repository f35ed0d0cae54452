-- What a part of the garden needs, and its price above it: below, the way to the part stays free for the arrow.
-- `x`, `y` is where its point stands in the garden.
return function(name, x, y, icon, price, isReady)
  return picture{ name, sprite = isReady and "spot_ready" or "spot", left = x - 54, top = y - 118, scale = 1.12,
    picture{ "actionIcon", size = 64, top = 25, sample = icon },
    row{ sprite = isReady and "btn_green_small" or "btn_off_small", on = isReady and "green" or "off", h = 44,
      top = -30, pad = { 12, 0, 14, 4 }, gap = 4,
      picture{ sprite = "icons:gold_icon", size = 30 }, text{ "unlockPrice", size = 24, sample = price } } }
end
