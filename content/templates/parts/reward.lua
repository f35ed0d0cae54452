-- A reward on a card; the best one is gold. All rewards of a window have the same size. An amount of 1 is hidden. With
-- `icons`, items whose picture also exists as NAME_reward_icon show that one.
return function(sprite, amount, isBest, name, size, icons)
  size = size or 144
  local edge = size / 9
  return picture{ name or "reward", RewardObject{ hideTextForSingleItem = true, prefersRewardIcons = icons },
    sprite = isBest and "prize_ready" or "prize", size = size,
    picture{ "iconImage", fill = { edge, 0.6 * edge, edge, 1.4 * edge }, sample = sprite },
    text{ "iconText", on = "lawn", size = math.max(25, size * 0.236), right = size / 14, bottom = 2, sample = amount } }
end
