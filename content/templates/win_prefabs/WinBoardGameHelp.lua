local help = include "parts/event_help"

return help{ "WinBoardGameHelp", group = "boardgame_help_win", color = "teal" }
