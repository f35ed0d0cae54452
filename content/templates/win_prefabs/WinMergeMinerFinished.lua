local info = include "parts/event_info"

return info{ "WinMergeMinerFinished", group = "merge_miner_finished_win", close = false }
