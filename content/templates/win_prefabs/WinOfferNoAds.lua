-- The starter pack: no more interstitial ads, and a reward.
local light, answering_button = include "parts/light", include "parts/answering_button"

return window{ "WinOfferNoAds", w = 620, title = "@TITLE", gap = 22,
  box{ w = 500, h = 270, light(400, "#FFD65C", "#FFF3B0"),
    picture{ sprite = "treasure:starter_pack", scale = 1.08, y = 2 },
    picture{ sprite = "icons:no_ads", size = 104, right = 40, bottom = 0 },
    tag{ "badgeObj", label = "badgeText", color = "blue", size = 24, left = 0, top = 20, sample = "A good start" } },
  text{ wide = true, wrap = true, size = 30, text = "@TEXT" },
  row{ sprite = "row_best", pad = { 30, 12, 30, 14 }, gap = 36,
    text{ "diamondsText", size = 40, sample = '<sprite name="diamonds_icon"> 300' },
    text{ "energyText", size = 40, sample = '<sprite name="energy_icon"> 200' } },
  answering_button{ buys = true, label = "btnOkCaption", sample = "2.99" },
}
