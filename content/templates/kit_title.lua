-- Widgets of the loading screens.

-- A progress bar: water in a channel, with a duckling that swims along. The knob extends to the left of the duckling, so
-- that the percentage is never covered. Children are drawn behind the bar, at any size.
widget("swim", { value = 0, sample = "value" }, function(p)
  local w = p.w or 560
  local room = (w - 150) * p.value
  return box{ w = w, h = 48, on = "pill", Slider{ value = p.value, fill = "fill", knob = "knob" }, p.inside,
    picture{ sprite = "loading:track", fill = 0 },
    picture{ "fill", sprite = "loading:fill", left = 6, top = 6, bottom = 6, w = room + 69 },
    text{ "lsPercentage", public = true, size = 25, left = 24, y = 1, text = math.floor(p.value * 100) .. "%" },
    box{ "knob", w = 150, left = room, y = 22, picture{ sprite = "loading:duckling", right = 0 } } }
end)
