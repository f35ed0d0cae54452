local help = include "parts/event_help"

return help{ "WinGoldenPassHelp", group = "golden_pass_help_win" }
