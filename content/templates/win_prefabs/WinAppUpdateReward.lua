local peeping = include "parts/peeping"

return window{ "WinAppUpdateReward", w = 600, title = "@TITLE", color = "gold", close = false, gap = 30,
  peeping(true), text{ "msgText", wide = true, wrap = true, size = 30,
    sample = "The new version is here, and it brought you this:" },
  button{ "btnOk", large = true, sample = 'Take <sprite name="diamonds_icon"> 3' },
}
