return window{ "WinInputText", w = 600, title = "@common:ATTENTION", close = false, gap = 26,
  text{ "msgText", wide = true, wrap = true, size = 30, sample = "What should this garden be called?" },
  field{ "inputField" },
  row{ gap = 20,
    button{ "btnCancel", color = "cream", text = "@common:BTN_NO" },
    button{ "btnOk", text = "@common:BTN_OK" },
  },
}
