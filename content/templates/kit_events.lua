-- Widgets for events, prizes, the shop and first steps. They are made of those in kit.lua.

-- --- Rewards

-- Festive letters for a moment that counts: two or three words in gold, or a white amount. One a screen.
widget("title", { text = a.words "", size = 76, plain = false, sample = "text" }, function(p)
  local top, color, bottom = "#FFFCE0", "#FFE06A", "#FFA726"
  if p.plain then top, color, bottom = "#FFFFFF", "#FFF8E7", "#FFF1CF" end
  return object{ words = { text = p.text, size = p.size, top = top, color = color, bottom = bottom,
    outline = "#7E350C", thick = true, align = "center", valign = "middle", weight = 600 } }
end)

-- A prize wherever one is shown: a picture and how much of it. "paid" comes with a pass, "locked" would come with one.
widget("prize", {
  item = a.picture(), amount = a.words "", state = a.choice{ "plain", "ready", "taken", "paid", "locked" }, inset = 12,
  letters = 24, sample = "item",
}, function(p)
  local sprite = ({ plain = "prize", locked = "prize_paid" })[p.state] or "prize_" .. p.state
  return picture{ sprite = sprite, size = 92,
    picture{ "iconImage", public = true, sprite = p.item, fill = { p.inset, p.inset - 4, p.inset, p.inset + 4 } },
    text{ "amount", public = true, on = "lawn", text = p.amount, size = p.letters, right = 7, bottom = 1 },
    p.state == "taken" and picture{ sprite = "tick", size = 36, right = -8, top = -8 },
    p.state == "locked" and picture{ sprite = "icons:lock", size = 36, right = -9, top = -11 }, p.inside }
end)

-- --- Events

-- What is left of an event or offer. Coral in its last hour.
widget("time", {
  text = a.words "", color = a.choice{ "blue", "violet", "teal", "coral" }, size = 23, label = "time", sample = "text",
}, function(p)
  return row{ sprite = "chip_" .. p.color, on = p.color, h = 40, pad = { 40, 0, 17, 3 },
    text{ p.label, public = true, text = p.text, size = p.size },
    picture{ sprite = "icons:clock", size = 48, free = true, left = -14 } }
end)

-- How far it is: words stand in the bar, the goal at its end.
widget("progress", {
  value = 0.5, text = a.words "", color = a.choice{ "green", "violet", "teal", "gold" }, goal = a.picture(),
  sample = "text",
}, function(p)
  local w = p.w or 420
  return picture{ sprite = "track_big", w = w, h = 36,
    p.value > 0 and picture{ "fill", sprite = "fill_" .. p.color, left = 4, top = 4, bottom = 4,
      w = math.max(30, (w - 8) * p.value) },
    text{ "label", public = true, on = "lawn", text = p.text, size = 23, y = 1 },
    p.goal and picture{ "goal", sprite = p.goal, size = 62, right = -24 } }
end)

-- One of the numbers along a pass.
widget("step", { text = a.words "", state = a.choice{ "ahead", "now", "done" }, sample = "text" }, function(p)
  local sprite = ({ ahead = "step", now = "step_now", done = "step_done" })[p.state]
  return picture{ sprite = sprite, p.state ~= "done" and
    text{ "label", public = true, text = p.text, on = p.state == "now" and "gold" or "cream", size = 25, y = 1 } }
end)

widget("portrait", { guest = a.picture(), own = false, sample = "guest" }, function(p)
  return picture{ sprite = p.own and "portrait_own" or "portrait", size = 68,
    picture{ "face", public = true, sprite = p.guest, size = 52, y = 1 } }
end)

-- One of a ranking: place or medal, portrait, name, points, prize.
widget("rank", {
  place = 4, guest = a.picture(), who = a.words "", points = a.words "", icon = a.picture "icons:xp_points_icon",
  prize = a.picture(), own = false,
}, function(p)
  return row{ sprite = p.own and "row_own" or "row", wide = true, h = p.own and 88 or 78, pad = { 14, 0, 14, 0 },
    gap = 12,
    p.place <= 3 and picture{ sprite = "icons:medal_" .. p.place, size = 54 } or
      picture{ sprite = "place", size = 54, text{ text = tostring(p.place), size = 27 } },
    portrait{ guest = p.guest, own = p.own },
    text{ wide = true, align = "left", text = p.who, size = 27, fit = true },
    row{ w = 136, gap = 6, align = "left", picture{ sprite = p.icon, size = 36 }, text{ text = p.points, size = 27 } },
    p.prize and picture{ sprite = p.prize, size = 62 } or space{ w = 62 } }
end)

-- --- The shop

-- On the upper left edge of a card; it folds around it.
widget("flag", {
  text = a.words "", color = a.choice{ "coral", "violet", "green" }, size = 25, sample = "text",
}, function(p)
  return row{ sprite = "flag_" .. p.color, on = p.color, h = 48, pad = { 16, 0, 28, 15 },
    text{ "flag", public = true, text = p.text, size = p.size } }
end)

-- A price that was: crossed out.
widget("was", { text = a.words "", size = 26, sample = "text" }, function(p)
  return row{ pad = { 3, 0, 3, 0 }, text{ "label", public = true, text = p.text, size = p.size },
    picture{ sprite = "white", tint = "#E5492A", free = true, left = -3, right = -3, h = 4, turn = 9 } }
end)

-- Wares side by side in front of a wall, on one board.
widget("shelves", {}, function(p)
  return box{ wide = true, h = 344, picture{ sprite = "niche", left = 0, right = 0, top = 0, h = 262 },
    picture{ sprite = "shelf", left = -8, right = -8, top = 247 }, row{ fill = 0, gap = 16, p.inside } }
end)

-- What stands there: how much, a heap, the price below the board.
widget("ware", {
  item = a.picture(), amount = a.words "", price = a.words "", flag = a.words(),
  flagColor = a.choice{ "coral", "violet", "green" }, diamonds = false, film = false,
}, function(p)
  return box{ w = 222, h = 344,
    picture{ "heap", public = true, sprite = p.item, size = { 200, 180 }, top = 76 },
    text{ "amount", public = true, text = p.amount, size = 36, top = 36 },
    button{ "btnBuy", public = true, text = p.price, w = 184, bottom = 0, size = 30, color = p.film and "blue" or "green",
      icon = p.film and "play" or p.diamonds and "icons:diamonds_icon" or nil },
    p.flag and flag{ text = p.flag, color = p.flagColor, left = -9, top = -8, size = 23 } }
end)

-- What is in an offer, what it cost, how long it lasts. `items`: picture, amount, picture, amount ...
widget("offer", {
  text = a.words "", item = a.picture(), off = a.words "", price = a.words "", was = a.words "", left = a.words "",
  items = a.list{},
}, function(p)
  local prizes = {}
  for i = 1, #p.items, 2 do
    prizes[#prizes + 1] = prize{ item = p.items[i], amount = p.items[i + 1], size = 104, letters = 28 }
  end
  return picture{ sprite = "offer", wide = true, h = 296,
    picture{ sprite = "rays", size = 280, left = 12, top = 8, tint = "#FFFFFF" },
    picture{ sprite = "glow", size = 280, left = 12, top = 8, tint = "#FFFFFF" },
    picture{ "heap", public = true, sprite = p.item, size = 262, left = 22, top = 16 },
    text{ "name", public = true, text = p.text, size = 38, left = 312, top = 22 },
    row{ left = 312, top = 80, gap = 14, prizes },
    row{ left = 312, bottom = 18, gap = 20, was{ text = p.was, size = 30 },
      button{ "btnBuy", text = p.price, w = 236 } },
    flag{ text = p.off, left = -9, top = 16, size = 27 },
    time{ text = p.left, color = "coral", right = 18, top = -16 } }
end)

-- --- First steps

-- What a guest says. `tail` is where the mouth is, from the bubble's left edge; it points up, to who stands behind.
widget("speech", { text = a.words "", who = a.words(), tail = 70, size = 34, sample = "text" }, function(p)
  return column{ sprite = "speech", on = "cream", w = p.w or 560, pad = { 34, 30, 34, 32 }, gap = 8, align = "left",
    text{ "label", public = true, wide = true, wrap = true, align = "left", text = p.text, size = p.size },
    picture{ sprite = "speech_tail", free = true, left = p.tail, top = -47 },
    p.who and tag{ free = true, left = 30, top = -18, text = p.who, size = 23 }, p.inside }
end)

-- Darkens everything but a soft hole, `w` x `h` around its middle. Place it on whole pixels.
widget("spotlight", {}, function(p)
  local w, h, far = p.w or 220, p.h or 220, 2400
  local function dark(x, y, wide, high)
    return picture{ sprite = "shade", x = x, y = y, w = wide, h = high, clicks = true }
  end
  return picture{ sprite = "hole", w = w, h = h,
    dark(0, (h + far) / 2, far * 2, far), dark(0, -(h + far) / 2, far * 2, far),
    dark(-(w + far) / 2, 0, far, h), dark((w + far) / 2, 0, far, h) }
end)
