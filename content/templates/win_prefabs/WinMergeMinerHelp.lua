local help = include "parts/event_help"

return help{ "WinMergeMinerHelp", group = "merge_miner_help_win" }
