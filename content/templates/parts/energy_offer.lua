-- A card that offers an amount of energy, with its button.
return function(isBest, icon, amount, sample, button)
  return card{ sprite = isBest and "row_best" or "row", w = 244, h = 306, pad = { 12, 14, 12, 16 }, gap = 8,
    picture{ sprite = icon, size = 128 }, text{ amount, size = 40, sample = sample }, button }
end
