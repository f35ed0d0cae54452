local peeping = include "parts/peeping"

return window{ "WinRateUs", w = 600, title = "@TITLE", close = false, gap = 26,
  peeping(true), text{ wide = true, wrap = true, size = 30, text = "@TEXT" },
  text{ "rewardText", size = 30, sample = 'Our thanks: <sprite name="diamonds_icon"> 20' },
  row{ gap = 20, button{ "btnCancel", color = "cream", text = "@LATER" }, button{ "btnOk", text = "@RATE" } },
}
