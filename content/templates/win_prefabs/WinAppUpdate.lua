local peeping = include "parts/peeping"

return window{ "WinAppUpdate", w = 600, title = "@TITLE", close = false, gap = 30,
  peeping(true), text{ "msgText", wide = true, wrap = true, size = 30,
    sample = "A new version of the game is waiting in Google Play. It brings you 3" },
  row{ gap = 20, button{ "btnCancel", color = "cream", text = "@LATER" }, button{ "btnOk", text = "@UPDATE" } },
}
