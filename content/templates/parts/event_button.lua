-- The button of an event: its icon, the remaining time at the lower edge, a badge for news. Visible only during the
-- event. Takes its name, and
--   event       the name of the event
--   class       a component that also shows the progress, as `info`; without a `time` it appears in place of the time
--   badge       the name of the badge, which a tap resets
--   second      a badge that is reset together with it
--   waits       a tap resets nothing
--   time, info, news   samples
return function(p)
  local class = p.class or "GameEventButton"
  local hasTime = p.time or not p.info
  return box{ p[1], component(class){ eventName = p.event, timerGo = hasTime and "timerGo" or nil }, w = 84,
    h = hasTime and p.info and 118 or 98, hidden = true, sample = (p.time or p.info) and true or nil,
    press{ "button", sprite = "nav", icon = p.icon, inset = 8, top = 0,
      hasTime and tag{ "timerGo", Pointer{}, label = "timerText", size = 20, bottom = -16, sample = p.time },
      p.info and not hasTime and tag{ Pointer{}, label = "infoText", color = "gold", size = 20, bottom = -16,
        sample = p.info },
      p.badge and dot{ "badge", BadgeMultiple{ badgeName = p.badge, resetOnClick = not p.waits,
        secondBadgeName = p.second }, top = -10, right = -10, hidden = true, sample = p.news },
      p.info and hasTime and text{ "infoText", Pointer{}, on = "lawn", size = 20, w = 84, bottom = -42,
        sample = p.info } } }
end
