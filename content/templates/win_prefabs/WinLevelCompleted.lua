local celebration = include "parts/celebration"

return window{ "WinLevelCompleted", w = 600, title = "@TITLE", color = "gold", close = false, gap = 24, outside = true,
  celebration(230, 460, { { -186, 42, 56, 14 }, { 188, 54, 46, -12 }, { 176, -50, 58, 8 }, { -174, -56, 42, -8 } },
    column{ gap = 6, picture{ sprite = "icons:gold_icon", size = 130 }, text{ "coinsCount", size = 44, sample = "120" } }),
  text{ "levelInfo", size = 34, sample = "Level 3" },
  row{ gap = 20, button{ "btnCancel", color = "cream", text = "@HOME" }, button{ "btnOk", text = "@NEXT" } },
}
