-- The developer console, above everything else. It removes itself in builds for players.
local night = "#241A30E8"

local function filter(name, color) return button{ name, color = color, small = true, w = 84 } end

return box{ "console", Canvas{ sorted = true, order = 32000 }, DarkConsole{}, fill = 0,
  button{ "alertSign", color = "coral", small = true, w = 84, right = 10, top = 110, hidden = true },
  picture{ "mainPanel", sprite = "white", tint = night, left = 0, right = 0, top = 0, h = 620, clicks = true,
    hidden = true,
    scroll{ "scrollView", name = "logList", class = "OptimizedScrollView", left = 0, right = 0, top = 0, bottom = 132,
      gap = 0 },
    row{ left = 8, right = 8, bottom = 76, h = 52, gap = 8, filter("btnInfo", "blue"), filter("btnWarn", "gold"),
      filter("btnError", "coral"), space{ wide = true }, filter("btnHome", "cream"), filter("btnEnd", "cream"),
      filter("btnClear", "cream"), press{ "btnClose", size = 48 } },
    field{ "inputField", left = 8, right = 8, bottom = 4, w = 752 },
    picture{ "lastLine", sprite = "white", tint = "#241A30", left = 8, right = 8, bottom = 4, h = 68, hidden = true,
      text{ "lastMessage", size = 24, color = "#FFFFFF", left = 22, right = 22, align = "left" } },
    box{ left = 0, right = 0, bottom = 0, h = 0,
      column{ "acPanel", sprite = "night", left = 8, top = 6, pad = 10, hidden = true,
        text{ "suggestions", on = "night", size = 24, align = "left", valign = "top" } } } },
  column{ "whole", sprite = "night", left = 20, right = 20, pad = 20, clicks = true, hidden = true,
    text{ "popup", size = 24, color = "#FFFFFF", wide = true, wrap = true, align = "left" } },
  template(picture{ "logString", LogString{}, sprite = "white", tint = "#00000000", w = 768, h = 30, clicks = true,
    picture{ "backImage", sprite = "white", tint = "#000000", fill = 0 },
    text{ "text", size = 20, color = "#FFFFFF", left = 8, right = 8, align = "left" } }),
}
