-- A question. "Yes" is green, except where it gives up everything.
local peeping = include "parts/peeping"

local function question(name, color)
  return window{ name, class = "Win2BtnDlg", w = 600, title = "@common:ATTENTION", close = false, gap = 30,
    peeping(), text{ "msgText", wide = true, wrap = true, size = 30,
      sample = "Start the garden again from the very beginning? Everything you have grown will be lost." },
    row{ gap = 20,
      button{ "btnCancel", color = "cream", text = "@common:BTN_NO" },
      button{ "btnOk", color = color, text = "@common:BTN_YES" },
    },
  }
end
return { question("Win2BtnDlg", "green"), question("WinResetGame", "coral") }
