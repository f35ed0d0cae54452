-- Level and currencies. It hangs at the top of the screen. What the player has nothing of yet is hidden.
return function()
  return box{ "topBar", TopBar{}, w = 768, h = 98, top = 0,
    picture{ "xpInfo", sprite = "level", left = 18, top = 13, on = "pill",
      hidden = true, sample = true,
      picture{ "progress", sprite = "level_ring", fill = 0, fillKind = "around", part = 0.8 },
      text{ "levelText", size = 29, sample = "14" } },
    counter{ "energyInfo", icon = "icons:energy_icon", left = 123, top = 26, w = 165, sample = "86", hidden = true },
    counter{ "goldInfo", CurrencyCounter{ currency = "Gold", hidesNothing = true }, plus = false, left = 321, top = 26, w = 171,
      sample = "1,250", hidden = true },
    counter{ "diamondsInfo", CurrencyCounter{ currency = "Diamonds", hidesNothing = true },
      icon = "icons:diamonds_icon", plus = false, left = 524, top = 26,
      w = 150, sample = "48", hidden = true },
    press{ "btnSettings", OpensWindow{ window = "WinSettings" }, sprite = "gear", icon = "icons:settings", inset = 7, right = 18,
      top = 24 },
  }
end
