-- The starter pack: no more ads, and something for the garden.
return window{ "WinOfferNoAds", w = 600, title = "@TITLE", gap = 26,
  box{ w = 240, h = 200, picture{ sprite = "treasure:chest_open", size = 200 },
    tag{ "badgeObj", label = "badgeText", color = "blue", size = 22, right = -60, top = 6, sample = "Starter pack" } },
  text{ wide = true, wrap = true, size = 30, text = "@TEXT" },
  row{ gap = 40, text{ "diamondsText", size = 40, sample = "100" }, text{ "energyText", size = 40, sample = "50" } },
  picture{ "spinner", ImageSpinner{}, sprite = "loading:turning", hidden = true },
  button{ "btnOk", w = 300, sample = "1.99" },
}
