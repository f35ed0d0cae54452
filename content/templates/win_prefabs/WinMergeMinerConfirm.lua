-- Asks whether to pay diamonds to make something ready at once instead of waiting for it.
return window{ "WinMergeMinerConfirm", WinMergeMinerConfirm{ currencyButton = "btnOk" }, w = 600, title = "@TITLE",
  color = "violet", close = false, gap = 26,
  box{ w = 300, h = 166, picture{ sprite = "glow", size = 250, tint = "#FFE58A" },
    picture{ sprite = "mine_screen:miner", size = 160 },
    picture{ sprite = "mine_screen:timer_clock", size = 72, x = 62, y = -46 } },
  text{ "msgText", wide = true, wrap = true, size = 30, text = "@TEXT" },
  row{ gap = 20, button{ "btnCancel", color = "cream", text = "@BTN_WAIT" },
    button{ "btnOk", icon = "icons:diamonds_icon", iconName = "currencyIcon", sample = "12" } } }
