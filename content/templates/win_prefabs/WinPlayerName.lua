return window{ "WinPlayerName", w = 600, title = "@TITLE", gap = 26,
  text{ "msgText", wide = true, wrap = true, size = 30, text = "@TEXT" },
  field{ "inputField", hint = "@HINT", limit = 16 },
  row{ gap = 20, button{ "btnCancel", color = "cream", text = "@CANCEL" }, button{ "btnOk", text = "@SAVE" } },
}
