local info, falling = include "parts/event_info", include "parts/falling"

return info{ "WinGoldenPassIntro", group = "golden_pass_intro_win", time = "3d", air = falling(640),
  inside = EntersEvent{ anyClosing = true } }
