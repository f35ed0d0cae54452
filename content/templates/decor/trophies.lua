-- The trophy house: a trophy covers its pale copy once the player has won it. The cup comes last.
local order = { "can", "rose", "egg", "ship", "cup" }

return box{ "trophies", UiTrophyLocation{ items = each(order, function(name) return "item_" .. name end) },
  fill = 0,
  include("parts/trophies")(3),
  each(order, function(name)
    return box{ "item_" .. name, UiTrophyItem{ image = name, shadows = { name .. "_shadow" } }, size = 10 }
  end) }
