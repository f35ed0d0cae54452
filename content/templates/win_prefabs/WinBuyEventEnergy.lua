local offer = include "parts/energy_offer"

-- The offer for real money is only visible if remote values name a product.
return window{ "WinBuyEventEnergy", w = 620, title = "@TITLE", outside = true,
  text{ on = "soft", wide = true, wrap = true, size = 26, text = "@HINT" },
  row{ gap = 24,
    offer(false, "icons:event_energy_icon", "purchaseAmount", "+100",
      button{ "btnBuy", w = 212, icon = "icons:diamonds_icon", iconName = "currencyIcon", sample = "20" }),
    box{ "skuOffer", hidden = true, sample = true,
      offer(true, "icons:event_energy_icon", "purchaseSkuAmount", "+250",
        box{ "purchase", w = 212, h = 72, WinPurchaseHelper{ btnPurchase = "btnPurchaseSku", priceText = "skuPrice" },
          button{ "btnPurchaseSku", color = "gold", w = 212, label = "skuPrice", sample = "1.99" },
          picture{ "spinner", ImageSpinner{}, sprite = "loading:turning", size = 64, hidden = true } }) },
  },
}
