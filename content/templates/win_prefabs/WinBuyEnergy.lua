local offer = include "parts/energy_offer"

return window{ "WinBuyEnergy", w = 620, title = "@TITLE", outside = true,
  text{ "hint", on = "soft", wide = true, wrap = true, size = 26, text = "@HINT" },
  row{ gap = 24,
    offer(false, "items:energy_1", "adPurchaseAmount", "+25",
      button{ "btnAds", ButtonWithSpinner{}, color = "blue", icon = "play", text = "@WATCH", w = 212,
        picture{ "spinner", ImageSpinner{}, sprite = "spinner", hidden = true } }),
    offer(true, "items:energy_3", "purchaseAmount", "+100",
      button{ "btnBuy", w = 212, icon = "icons:diamonds_icon", iconName = "currencyIcon", sample = "20" }),
  },
}
