-- Explains where to earn gold, when the player has too little of it.
return window{ "WinDecorEarnCoins", w = 600, title = "@TITLE", gap = 26, outside = true,
  row{ gap = 14, picture{ sprite = "guests:rabbit", size = 130 }, picture{ sprite = "arrow" },
    picture{ sprite = "items:gold_4", size = 130 } },
  text{ "message", wide = true, wrap = true, size = 30, text = "@TEXT" },
  button{ "btnOk", large = true, text = "@PLAY" },
}
