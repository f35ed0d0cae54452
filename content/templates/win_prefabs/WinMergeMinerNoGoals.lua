local info = include "parts/event_info"

return info{ "WinMergeMinerNoGoals", group = "merge_miner_no_goals_win", close = false }
