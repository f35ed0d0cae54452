local info, falling = include "parts/event_info", include "parts/falling"

return info{ "WinGoldenPassFinished", group = "golden_pass_finished_win", close = false, air = falling(640) }
