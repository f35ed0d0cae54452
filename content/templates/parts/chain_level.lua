-- One level of a chain in a window. For previews, `picture` is the item, or false for one that the player doesn't know
-- yet. `over` is drawn on top of it, `under` below its picture.
return function(p)
  return box{ p.name, p.class, w = 119, h = 116,
    picture{ sprite = "cell_plain", w = 119, h = 116 }, p.under,
    picture{ "iconImage", size = 84, hidden = not p.picture, sample = p.picture or nil },
    picture{ "undefined", sprite = "unknown", hidden = true, sample = p.picture == false or nil },
    text{ "order", size = 21, on = "soft", left = 11, top = 6, sample = p.number },
    picture{ "arrow", sprite = "arrow", right = -33, hidden = true, sample = p.arrow or nil }, p.over }
end
