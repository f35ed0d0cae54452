-- Widgets for events, rewards, the shop and the tutorial, made of those in kit.lua.

-- --- Rewards

-- A large, festive headline: a few words in gold, or an amount in white (`plain`). Use only one per screen.
widget("title", { text = a.words "", size = 76, plain = false, sample = "text" }, function(p)
  local top, color, bottom = "#FFFCE0", "#FFE06A", "#FFA726"
  if p.plain then top, color, bottom = "#FFFFFF", "#FFF8E7", "#FFF1CF" end
  return object{ words = { text = p.text, size = p.size, top = top, color = color, bottom = bottom,
    outline = "#7E350C", thick = true, align = "center", valign = "middle", weight = 600, fit = true } }
end)

-- --- Events

-- The remaining time of an event or offer, in the colour of its window.
widget("time", {
  text = a.words "", color = a.choice{ "blue", "violet", "teal" }, size = 23, label = "time", sample = "text",
}, function(p)
  return row{ sprite = "chip_" .. p.color, on = p.color, h = 40, pad = { 40, 0, 17, 3 },
    text{ p.label, public = true, text = p.text, size = p.size },
    picture{ sprite = "icons:clock", size = 48, free = true, left = -14 } }
end)

local barColors = a.choice{ "green", "violet", "teal", "gold" }

-- A progress bar as high as a line of text. Children lie on top of it.
widget("bar", { value = a.number(), color = barColors, sample = "value" }, function(p)
  return picture{ sprite = "track_big", h = 36, Slider{ value = p.value or 0, fill = "fill" },
    picture{ "fill", sprite = "fill_" .. p.color, left = 4, top = 4, bottom = 4,
      w = math.max(28, ((p.w or 0) - 8) * (p.value or 0)) }, p.inside }
end)

-- A progress bar with a text on it and the reward at its end.
widget("progress", {
  value = 0.5, text = a.words "", color = barColors, goal = a.picture(), label = "label", sample = "text",
}, function(p)
  return bar{ value = p.value, color = p.color, w = p.w or 420,
    text{ p.label, public = true, on = "lawn", text = p.text, size = 23, y = 1 },
    p.goal and picture{ "goal", public = true, sprite = p.goal, size = 62, right = -24 } }
end)

-- A golden disc with the number of a step or reward.
widget("step", { text = a.words "", label = "label", sample = "text" }, function(p)
  return picture{ sprite = "step_now", text{ p.label, public = true, on = "gold", text = p.text, size = 27, y = 1 } }
end)

-- The portrait of a player in a ranking: a guest's face, or a neutral icon.
widget("portrait", { guest = a.picture(), own = false, sample = "guest" }, function(p)
  local face = p.guest or p.own and "guests:rabbit" or "icons:person"
  return picture{ sprite = p.own and "portrait_own" or "portrait", size = 68,
    picture{ "face", public = true, sprite = face, size = 52, y = 1 } }
end)

-- --- The shop

-- A ribbon that folds around the upper left edge of a card.
widget("flag", {
  text = a.words "", color = a.choice{ "coral", "violet", "green" }, size = 25, sample = "text",
}, function(p)
  return row{ sprite = "flag_" .. p.color, on = p.color, h = 48, pad = { 16, 0, 28, 15 },
    text{ "flag", public = true, text = p.text, size = p.size } }
end)

-- Goods side by side on a shelf, in front of a wall.
widget("shelves", {}, function(p)
  return box{ wide = true, h = 344, picture{ sprite = "niche", left = 0, right = 0, top = 0, h = 262 },
    picture{ sprite = "shelf", left = -8, right = -8, top = 247 }, row{ fill = 0, gap = 16, p.inside } }
end)

-- --- Tutorial

-- A speech bubble. `tail` is the distance of its tail from the left edge; it points up at the speaker. With `beside`
-- the tail points to the left, `tail` below the upper edge.
widget("speech", {
  text = a.words "", who = a.words(), tail = 70, beside = false, size = 34, label = "label",
  sample = "text",
}, function(p)
  return column{ sprite = "speech", on = "cream", w = p.w or 560, pad = { 34, 30, 34, 32 }, gap = 8, align = "left",
    text{ p.label, public = true, wide = true, wrap = true, align = "left", text = p.text, size = p.size },
    picture{ sprite = "speech_tail", free = true, left = p.beside and -52 or p.tail, top = p.beside and p.tail or -47,
      turn = p.beside and 90 or 0 },
    p.who and tag{ free = true, left = 30, top = -18, text = p.who, size = 23 }, p.inside }
end)
