-- One thing that a window gives, on a card of its own; the best one is gold.
return function(sprite, amount, isBest, name)
  return card{ name or "reward", RewardObject{}, sprite = isBest and "row_best" or "row", w = 156, h = 164,
    pad = { 8, 10, 8, 10 }, gap = 0,
    picture{ "iconImage", size = 100, sample = sprite }, text{ "iconText", size = 32, wide = true, fit = true, sample = amount } }
end
