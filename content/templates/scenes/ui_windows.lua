-- The layer of all windows, above every other scene. C++ copies windows into it and keeps the shade just below the
-- topmost one. Rewards that fly to a counter are above all windows.

-- A short message at any object
local function message(name)
  return template(row{ name, PopupMessage{}, Group{}, sprite = "popup", on = "pill", pad = { 22, 14, 22, 18 },
    text{ "message", size = 26 } })
end

-- Announces the new energy per tap.
local function boost(name, icon, key)
  return template(row{ name, PopupMessage{}, Group{}, sprite = "popup", on = "pill", pad = { 22, 12, 22, 16 }, gap = 8,
    top = 433, picture{ sprite = icon, size = 44 }, text{ text = key, size = 32 } })
end

return box{ "ui_windows", Canvas{ sorted = true, order = 100 }, WindowsManagerObjHelper{}, fill = 0,
  -- The frames of close-ups, below all windows: "full_screen", which is used by default, and "default" for scenes that
  -- are smaller than the screen.
  box{ "closeupFrame", FullScreenCloseupHandler{ blockerCollider = "." }, fill = 0 },
  box{ "smallCloseupFrame", FrameCloseupHandler{ blockerCollider = "frame" }, fill = 0,
    box{ "frame", w = 640, h = 640, y = 30, picture{ sprite = "closeup", fill = -16 },
      press{ "closeButton", sprite = "close", top = -40, right = -40 },
      press{ "backCloseButton", sprite = "nav", icon = "tick", w = 84, h = 76, bottom = -110 } } },
  box{ "windows", fill = 0,
    picture{ "backPanel", sprite = "shade", Group{}, BackPanel{}, fill = 0, clicks = true } },
  -- Messages are above the windows, too: they also explain the inventory.
  box{ "popups", Canvas{ sorted = true, order = 152 }, PopupInfoHandler{}, fill = 0,
    message "popupMessagePrefab", message "popupTextMessagePrefab",
    boost("energyBoostOffPrefab", "icons:energy_icon", "@common:ENERGY_BOOST_OFF"),
    boost("energyBoostOnPrefab", "icons:energy_icon2", "@common:ENERGY_BOOST_ON") },
  box{ "contentRoot", Canvas{ sorted = true, order = 160 }, CurrencyAnimationHelper{}, fill = 0,
    template(row{ "popupPrefab", PopupInfoPrefab{}, Group{}, gap = 8, picture{ "imageObj", size = 56 },
      text{ "textObj", on = "lawn", size = 40 } }) },
}
