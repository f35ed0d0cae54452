-- A reward without a card: a picture, with the amount if it is more than one. With `beside` the amount stands next to
-- the picture in plain text.
return function(name, size, sprite, amount, beside)
  local icon, number = size * 0.9, math.max(22, size * 0.3)
  if beside then
    return row{ name, RewardObject{ hideTextForSingleItem = true }, h = size, gap = 6,
      picture{ "iconImage", size = icon, sample = sprite }, text{ "iconText", size = 38, sample = amount } }
  end
  return box{ name, RewardObject{ hideTextForSingleItem = true }, size = size,
    picture{ "iconImage", size = icon, y = size * 0.05, sample = sprite },
    text{ "iconText", on = "lawn", size = number, right = 0, bottom = -2, sample = amount } }
end
