-- The fields of the picnic game, named by their content. The amounts are in the event's script.
local field = {}

local function wood(kind, name, ...)
  return box{ name, Pointer{},
    picture{ sprite = "boardgame_ms:field_" .. kind, left = -10, top = -6, w = 126, h = 138 }, ... }
end

-- The "×2" on all rewards, shown while the next one counts double.
local function twice()
  return row{ "boostIcon", sprite = "badge", w = 50, h = 38, right = -9, top = -9, hidden = true,
    text{ text = "@boardgame_ms:DOUBLE", size = 23, color = "#FFFFFF" } }
end

-- Carrots, from a few (1) to a full basket (4).
function field.points(much, sample)
  local name = "points_" .. much
  return wood("points", name, TilePoints{ rewardName = name },
    picture{ sprite = "boardgame_ms:carrots_" .. much, w = 84, h = 74, y = 13 },
    text{ "valueText", on = "teal", size = 33, bottom = 5, sample = sample }, twice())
end

-- Currency with its amount, or an item for the merge board
function field.prize(name, sprite, amount)
  return wood("prize", name, TileReward{ rewardName = name },
    picture{ "rewardIcon", size = amount and 64 or 78, y = amount and 13 or 4, sample = sprite },
    text{ "valueText", on = "lawn", size = 29, bottom = 5, sample = amount }, twice())
end

function field.free()
  return wood("free", "free", TileBonus{ bonusType = "FreeRoll" },
    picture{ sprite = "boardgame_ms:die", size = 96, y = 2 })
end

function field.double()
  return wood("boost", "double", TileBonus{ bonusType = "RewardBoost" },
    text{ on = "violet", text = "@boardgame_ms:DOUBLE", size = 52, y = 3 })
end

-- The start, without a reward. `before` is the name of the previous field, which determines the arrow's direction.
function field.start(before)
  return wood("start", "start", BoardGameTile{}, TileStart{ prevTile = before },
    picture{ sprite = "boardgame_ms:flag", size = 74, y = 3 })
end

return field
