local result = include "parts/contest_result"

return result{ "WinBoardGameFinish", group = "boardgame_info_win", icon = "common:boardgame_score_icon",
  sample = { 2, "Ann", "1,285", "A fine place. This is on the blanket for you.", "icons:gift", "",
    "icons:diamonds_icon", "15", "icons:energy_icon", "50" } }
