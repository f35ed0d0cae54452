local info = include "parts/event_info"

return info{ "WinMergeMinerIntro", group = "merge_miner_intro_win", time = "3d", inside = EntersEvent{} }
