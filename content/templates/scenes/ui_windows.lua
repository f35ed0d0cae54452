-- The layer of all windows, above every other scene. C++ copies windows into it and keeps the shade just below the
-- topmost one. Rewards that fly to a counter are above all windows.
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
  box{ "contentRoot", Canvas{ sorted = true, order = 160 }, CurrencyAnimationHelper{}, fill = 0,
    template(row{ "popupPrefab", PopupInfoPrefab{}, Group{}, gap = 8, picture{ "imageObj", size = 56 },
      text{ "textObj", on = "lawn", size = 40 } }) },
}
