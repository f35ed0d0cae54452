-- A window that tells of an event: its banner, when it ends, a few lines, one button. Takes
--   the window's name, and its class if it has one of its own; its own texts are TITLE, TEXT and BTN
--   group: the pictures that it brings, among them "event_image", 664 x 300
--   color: the season's · time: what is left of the event, as a sample; false when it is over
--   close: false when only the button ends it · air: what moves in the banner
return function(p)
  local name, color = p[1], p.color or "violet"
  local function own(key) return "@" .. name .. ":" .. key end
  return window{ name, class = p.class or "WinGameEventInfoAbstract", w = 732, color = color, title = own "TITLE", close = p.close ~= false, gap = 22,
    pad = { 34, 30, 34, 38 },
    picture{ "backImage", sprite = p.group .. ":event_image", p.air and box{ fill = 6, Clip{}, p.air },
      p.time and time{ "timerPanel", label = "timerText", color = color == "gold" and "blue" or color, bottom = -14,
        sample = p.time } },
    p.time and space{ h = 2 },
    text{ "text", wide = true, wrap = true, size = 30, text = own "TEXT" },
    p.inside,
    button{ "btnOk", large = true, text = own "BTN" } }
end
