local result = include "parts/contest_result"

return result{ "WinEndgameTournamentFinish", group = "endgame_tournament_info_win",
  icon = "icons:endgame_tournament_icon",
  sample = { 14, "Gardener", "512", "This is for you.", "icons:diamonds_icon", "2" } }
