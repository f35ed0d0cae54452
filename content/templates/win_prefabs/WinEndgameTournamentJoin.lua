-- The invitation to the Golden Sheaf.
local join = include "parts/contest_join"

return join{ "WinEndgameTournamentJoin", group = "endgame_tournament_info_win", icon = "endgame_tournament_icon",
  ready = "The fields are ripe, and the barn is open.\nEach ICON counts." }
