local function switch(name, icon, key)
  return row{ w = 470, h = 64, gap = 16, align = "left", picture{ sprite = icon, size = 48 },
    text{ wide = true, align = "left", size = 28, text = key },
    toggle{ name, sample = name ~= "tglMusic" } }
end

return window{ "WinSettings", w = 600, title = "@TITLE", gap = 16,
  switch("tglSound", "icons:sound", "@SOUNDS"), switch("tglMusic", "icons:music", "@MUSIC"),
  switch("tglVibration", "icons:vibration", "@VIBRATION"),
  space{ h = 2 },
  row{ gap = 16, button{ "btnChangeName", color = "blue", size = 26, text = "@CHANGE_NAME" },
    button{ "btnResetGame", color = "cream", size = 26, text = "@RESET_GAME" } },
  row{ gap = 16, button{ "btnTerms", color = "cream", size = 26, text = "@TERMS" },
    button{ "btnPolicy", color = "cream", size = 26, text = "@PRIVACY" } },
  button{ "btnLogIn", text = "@SIGN_IN", w = 476 },
  button{ "btnLogOut", color = "cream", text = "@SIGN_OUT", w = 476, hidden = true,
    picture{ "btnLogOutIcon", size = 40 } },
  column{ gap = 2, on = "soft", text{ "gameVersion", size = 19, sample = "Version 1.0.0" },
    row{ gap = 8, text{ "playerId", size = 19, sample = "Player 7F3A-22C1" },
      press{ "btnCopyId", sprite = "btn_cream_small", w = 64, h = 44, text{ size = 19, text = "@COPY" } } } },
}
