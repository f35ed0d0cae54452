local function switch(name, icon, key)
  return row{ w = 470, h = 64, gap = 16, align = "left", picture{ sprite = icon, size = 48 },
    text{ wide = true, align = "left", size = 28, text = key },
    toggle{ name, sample = name ~= "tglMusic" } }
end

return window{ "WinSettings", w = 600, title = "@TITLE", gap = 16, outside = true,
  switch("tglSound", "icons:sound", "@SOUNDS"), switch("tglMusic", "icons:music", "@MUSIC"),
  button{ "btnWorkshop", color = "cream", small = true, w = 200, text = "@WORKSHOP", hidden = true },
  text{ "gameVersion", on = "soft", size = 19, sample = "Version 1.0.0" },
}
