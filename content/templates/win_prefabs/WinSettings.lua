local function switch(name, icon, key)
  return row{ w = 470, h = 64, gap = 16, align = "left", picture{ sprite = icon, size = 48 },
    text{ wide = true, align = "left", size = 28, text = key },
    toggle{ name, sample = name ~= "tglMusic" } }
end

return window{ "WinSettings", w = 600, title = "@TITLE", gap = 16, outside = true,
  switch("tglSound", "icons:sound", "@SOUNDS"), switch("tglMusic", "icons:music", "@MUSIC"),
  switch("tglVibration", "icons:vibration", "@VIBRATION"),
  space{ h = 2 },
  button{ "btnLogIn", w = 476, size = 29, icon = "icons:cloud", text = "@SIGN_IN", hidden = true, sample = true },
  button{ "btnLogOut", color = "cream", w = 476, size = 26, text = "@SIGN_OUT", hidden = true,
    picture{ "btnLogOutIcon", sprite = "icons:sign_out_google_icon", size = 44, free = true, left = 16, y = 2 } },
  -- "Start again" is on the left: its question opens with "Yes" on the right, where a second tap would hit it.
  row{ gap = 16, button{ "btnResetGame", color = "cream", size = 26, text = "@RESET_GAME" },
    button{ "btnChangeName", color = "cream", size = 26, text = "@CHANGE_NAME" } },
  row{ gap = 16, button{ "btnTerms", color = "cream", size = 26, text = "@TERMS" },
    button{ "btnPolicy", color = "cream", size = 26, text = "@PRIVACY" } },
  column{ gap = 4, on = "soft", text{ "gameVersion", size = 22, sample = "Version 1.0.0" },
    row{ gap = 10, text{ "playerId", size = 22, sample = "Player 7F3A-22C1" },
      press{ "btnCopyId", sprite = "btn_cream_small", w = 76, h = 44, text{ size = 22, text = "@COPY" } } } },
}
