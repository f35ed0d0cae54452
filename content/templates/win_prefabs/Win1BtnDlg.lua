local peeping = include "parts/peeping"

return window{ "Win1BtnDlg", w = 600, title = "@common:ATTENTION", close = false, gap = 30,
  peeping(), text{ "msgText", wide = true, wrap = true, size = 31, sample = "Your garden is saved. See you soon!" },
  button{ "btnOk", w = 260, text = "@common:BTN_OK" },
}
