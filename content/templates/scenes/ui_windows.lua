-- The layer of all windows, above every other scene. C++ copies windows into it and keeps the shade just below the
-- topmost one. Rewards that fly to a counter are above all windows.
return box{ "ui_windows", Canvas{ sorted = true, order = 100 }, WindowsManagerObjHelper{}, fill = 0,
  box{ "windows", fill = 0,
    picture{ "backPanel", sprite = "shade", Group{}, BackPanel{}, fill = 0, clicks = true } },
  box{ "contentRoot", Canvas{ sorted = true, order = 160 }, CurrencyAnimationHelper{}, fill = 0,
    template(row{ "popupPrefab", Group{}, gap = 8, picture{ "icon", size = 56 },
      text{ "label", on = "lawn", size = 40 } }) },
  box{ "closeupFrame", FullScreenCloseupHandler{ blockerCollider = "." }, fill = 0 },
}
