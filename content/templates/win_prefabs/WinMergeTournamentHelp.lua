local help = include "parts/event_help"

return help{ "WinMergeTournamentHelp", group = "merge_tournament_help_win", color = "teal" }
