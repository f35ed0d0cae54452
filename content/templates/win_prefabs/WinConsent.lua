-- The first window of a new player: terms, privacy, and one choice. The text contains links.
local peeping = include "parts/peeping"

return window{ "WinConsent", w = 620, title = "@TITLE", close = false, gap = 26,
  peeping(true), text{ "msgText", wide = true, wrap = true, size = 30, text = "@TEXT",
    sample = "Before the gate opens: these are our terms, and this is how we treat your data." },
  row{ sprite = "inset", wide = true, h = 96, gap = 18, pad = { 26, 0, 24, 0 },
    text{ text = "@ADS_ID", wide = true, align = "left", size = 27 }, toggle{ "adsIdToggle", sample = true } },
  button{ "btnOk", large = true, text = "@AGREE" },
}
