local result = include "parts/contest_result"

return result{ "WinMergeTournamentFinish", group = "merge_tournament_info_win", icon = "icons:merge_tournament_icon",
  sample = { 2, "Gardener", "1,590", "This is for you.", "icons:diamonds_icon", "18", "items:gift_1", "",
    "icons:energy_icon", "50" } }
