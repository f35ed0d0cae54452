-- Small parts, made of the widgets in kit.lua.

widget("slot", { sprite = a.picture "slot", item = a.picture(), inset = 7, sample = "item" }, function(p)
  return picture{ sprite = p.sprite, size = 70,
    picture{ "iconImage", public = true, sprite = p.item, fill = p.inset } }
end)

widget("tag", {
  text = a.words "", color = a.choice{ "blue", "coral", "green", "gold" }, size = 22, label = "label", sample = "text",
}, function(p)
  return row{ sprite = "tag_" .. p.color, on = p.color, h = 32, pad = { 14, 0, 14, 3 },
    text{ p.label, public = true, text = p.text, size = p.size } }
end)

widget("badge", { text = a.words "", label = "label", sample = "text" }, function(p)
  return row{ sprite = "badge", size = 32, pad = { 0, 0, 0, 1 },
    text{ p.label, public = true, text = p.text, size = 20, w = 26, fit = true, color = "#FFFFFF" } }
end)

-- Announces something new, as a badge does, but without a number.
widget("dot", {}, function() return picture{ sprite = "badge" } end)

-- A balance of the player. The icon overlaps the left end.
widget("counter", {
  icon = a.picture "icons:gold_icon", plus = true, label = "label", text = a.words "", sample = "text",
}, function(p)
  return picture{ sprite = "pill", w = 168, h = 46, on = "pill",
    text{ p.label, public = true, text = p.text, size = 27, left = 42, right = p.plus and 47 or 14, fit = true },
    p.inside, picture{ "icon", public = true, sprite = p.icon, size = 58, left = -20 },
    p.plus and press{ "plus", public = true, sprite = "plus", off = "kit:plus_off", right = 5 } }
end)
