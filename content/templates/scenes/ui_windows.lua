-- The layer of all windows, above every other scene. The program copies windows into it and keeps the shade just below
-- the topmost one. What flies to a counter lies above them all.
return box{ "ui_windows", Canvas{ sorted = true, order = 100 }, WindowsManagerObjHelper{}, fill = 0,
  box{ "windows", fill = 0,
    picture{ "backPanel", sprite = "shade", Group{}, BackPanel{}, fill = 0, clicks = true } },
  box{ "contentRoot", Canvas{ sorted = true, order = 160 }, CurrencyAnimationHelper{}, fill = 0,
    template(row{ "popupPrefab", Group{}, gap = 8, picture{ "icon", size = 56 },
      text{ "label", on = "lawn", size = 40 } }) },
}
