-- The way into an event: an icon, what is left of its time on the lower edge, a red number for news. It shows itself
-- while its event goes on. Takes its name, and
--   event: the event's name · class: who also knows how far it is: `info`. Without a `time` it takes the time's place
--   badge: the name of its news, which a tap resets · second: the name that is reset with it · waits: a tap resets
--   nothing · time, info, news: samples
return function(p)
  local class = p.class or "GameEventButton"
  local hasTime = p.time or not p.info
  return box{ p[1], component(class){ eventName = p.event, timerGo = hasTime and "timerGo" or nil }, w = 84,
    h = hasTime and p.info and 118 or 98, hidden = true, sample = (p.time or p.info) and true or nil,
    press{ "button", sprite = "nav", icon = p.icon, inset = 8, top = 0,
      hasTime and tag{ "timerGo", label = "timerText", size = 20, bottom = -16, sample = p.time },
      p.info and not hasTime and tag{ label = "infoText", color = "gold", size = 20, bottom = -16, sample = p.info },
      p.badge and badge{ "badge", Badge{ badgeName = p.badge, resetOnClick = not p.waits,
        secondBadgeName = p.second }, top = -10, right = -10, hidden = true, sample = p.news } },
    p.info and hasTime and text{ "infoText", on = "lawn", size = 20, bottom = 0, sample = p.info } }
end
