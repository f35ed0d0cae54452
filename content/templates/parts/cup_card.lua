-- The card of a tournament beside the orders: first the points that are missing to enter, then the progress to the next
-- gift. Takes its name, and
--   event, class, icon, guest
--   gifts       the name of the badge for a gift that can be collected, in tournaments that have gifts
--   sample      "open" or "joined"
return function(p)
  local isIn = p.sample == "joined"
  local lead = not p.gifts and picture{ sprite = "icons:trophy", fill = 6 } or {
    picture{ "lbIcon", sprite = "icons:trophy", fill = 6, hidden = isIn },
    box{ "wpPanel", fill = 0, hidden = true, sample = isIn or nil, picture{ sprite = "icons:gift", fill = 6 },
      text{ "wpText", on = "lawn", size = 26, right = 3, bottom = -3, sample = "3" } } }
  return box{ p[1], component(p.class){ eventName = p.event, button = "card" }, w = 176, h = 252, hidden = true,
    sample = p.sample and true,
    box{ "body", fill = 0, picture{ sprite = "guests:" .. p.guest, size = 102, top = 0 },
      press{ "card", sprite = "card_contest", top = 98, w = 176, h = 142,
        picture{ sprite = "slot", size = 74, top = 16, left = 88, lead },
        progress{ "progressSlider", label = "infoText", color = "teal", w = 152, top = 96, value = isIn and 0.7 or 0.4,
          sample = isIn and "84 of 120" or "24 of 60" },
        p.gifts and box{ "news", fill = 0,
          dot{ "notification", BadgeMultiple{ badgeName = p.gifts, resetOnClick = false }, top = -10, right = -8,
            hidden = true } } },
      picture{ "pointsIcon", sprite = p.icon, size = 70, left = 14, top = 110 } } }
end
