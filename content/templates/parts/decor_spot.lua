-- The sign of a stage in the garden: the required tool, and above it the price. The space below stays free for the
-- arrow. The tip of the sign is at `x`, `y` of the garden.
local function price(name, on, sprite, sample, ...)
  return box{ name, fill = 0, hidden = true, sample = sample and true or nil, ...,
    row{ sprite = sprite, on = on, clicks = true, h = 44, top = -30, pad = { 12, 0, 14, 4 }, gap = 4,
      picture{ sprite = "icons:gold_icon", size = 30 }, text{ "unlockPrice", size = 24, sample = sample } } }
end

return function(x, y, icon, sample, isReady)
  return press{ "actionSpot", UiDecorActionSpot{}, sprite = "spot", left = x - 54, top = y - 118, hidden = true,
    sample = sample and true or nil,
    price("affordable", "green", "btn_green_small", isReady and sample, picture{ sprite = "spot_ready" }),
    price("tooDear", "off", "btn_off_small", not isReady and sample),
    picture{ "actionIcon", sprite = icon, size = 64, top = 25 } }
end
