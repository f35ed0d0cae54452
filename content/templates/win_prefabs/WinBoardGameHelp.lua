local help = include "parts/event_help"

return help{ "WinBoardGameHelp", class = "WindowAbstract", group = "boardgame_help_win", color = "teal" }
