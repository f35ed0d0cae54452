-- A window about an item: its chain, and the emitters that produce it. Takes the window's name, two templates, and
--   color       the colour of the window
--   ground      the picture behind the emitters
--   title, line, levels, emitters   samples: item name, its description, the chain, the emitters
--   more        further content of the lower part
return function(p)
  return window{ p[1], w = 680, title = "", sample = p.title, color = p.color, pad = { 34, 74, 34, 38 }, outside = true,
    grid{ "itemsContainer", cell = { 119, 116 }, gap = { 40, 32 }, columns = 4, sample = p.levels },
    text{ "itemLine", wide = true, wrap = true, size = 26, sample = p.line },
    card{ "footerRt", sprite = p.ground, wide = true, gap = 10, pad = { 16, 14, 16, 18 },
      text{ "footerCaption", on = "soft", size = 25, text = "@" .. p[1] .. ":CREATION_CAPTION" },
      grid{ "emittersContainer", cell = { 84, 84 }, gap = { 10, 10 }, columns = 6, align = "top", sample = p.emitters },
      p.more },
    template(p[2]), template(p[3]) }
end
