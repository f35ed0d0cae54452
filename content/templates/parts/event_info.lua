-- A window about an event: its banner, the remaining time, a text, one button. Takes the window's name, whose texts are
-- TITLE, TEXT and BTN, and
--   class       its component, if it has one of its own
--   group       its pictures, among them "event_image", 664 x 300
--   color       the colour of the window
--   time        a sample of the remaining time; false if the event is over
--   close       false if only the button may close the window
--   air         particles in the banner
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
