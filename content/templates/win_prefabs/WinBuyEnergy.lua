local function offer(best, icon, amount, sample, ...)
  return card{ sprite = best and "row_best" or "row", w = 244, h = 306, pad = { 12, 14, 12, 16 }, gap = 8,
    picture{ sprite = icon, size = 128 }, text{ amount, size = 40, sample = sample }, ... }
end

return window{ "WinBuyEnergy", w = 620, title = "@TITLE",
  text{ on = "soft", wide = true, wrap = true, size = 24, text = "@HINT" },
  row{ gap = 24,
    offer(false, "items:energy_1", "adPurchaseAmount", "+25",
      button{ "btnAds", color = "blue", icon = "play", text = "@WATCH", w = 212 }),
    offer(true, "items:energy_3", "purchaseAmount", "+100",
      button{ "btnBuy", w = 212, sample = "20", picture{ "currencyIcon", sprite = "icons:diamonds_icon", size = 44 } }),
  },
}
