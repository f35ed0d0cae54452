return window{ "Win1BtnDlg", w = 600, title = "@common:ATTENTION", close = false,
  text{ "msgText", wide = true, wrap = true, size = 30, sample = "Your garden is saved. See you soon!" },
  button{ "btnOk", text = "@common:BTN_OK" },
}
