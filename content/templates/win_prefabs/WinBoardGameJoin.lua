local info = include "parts/event_info"

return info{ "WinBoardGameJoin", class = "WinBoardGameJoin", group = "boardgame_info_win", color = "teal", time = "3d" }
