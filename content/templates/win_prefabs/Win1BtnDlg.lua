local peeping = include "parts/peeping"

return window{ "Win1BtnDlg", w = 600, title = "@common:ATTENTION", close = false, gap = 30,
  peeping(), text{ "msgText", wide = true, wrap = true, size = 30, sample = "Your garden is saved. See you soon!" },
  button{ "btnOk", large = true, text = "@common:BTN_OK" },
}
