-- A window that tells of an item: its chain, and what gives it. Takes the window's name and class, and
--   title: a sample · color, ground: the window's, and that below the givers
--   line: a sample of what is said about the item · levels, givers: samples · more: what the lower part may show besides · what the program copies follows
return function(p)
  return window{ p[1], w = 680, title = "", sample = p.title, color = p.color, pad = { 34, 74, 34, 38 }, outside = true,
    grid{ "itemsContainer", cell = { 119, 116 }, gap = { 40, 32 }, columns = 4, sample = p.levels },
    text{ "itemLine", wide = true, wrap = true, size = 26, sample = p.line },
    card{ "footerRt", sprite = p.ground, wide = true, gap = 10, pad = { 16, 14, 16, 18 },
      text{ "footerCaption", on = "soft", size = 25, text = "@" .. p[1] .. ":CREATION_CAPTION" },
      grid{ "emittersContainer", cell = { 84, 84 }, gap = { 10, 10 }, columns = 6, align = "top", sample = p.givers },
      p.more },
    template(p[2]), template(p[3]) }
end
