local offer = include "parts/energy_offer"

return window{ "WinBuyEventEnergy", w = 560, title = "@TITLE", outside = true,
  text{ on = "soft", wide = true, wrap = true, size = 26, text = "@HINT" },
  offer(true, "icons:event_energy_icon", "purchaseAmount", "+100",
    button{ "btnBuy", w = 212, icon = "icons:diamonds_icon", iconName = "currencyIcon", sample = "20" }),
}
