-- Nothing but a water lily that turns, and what it is about.
return column{ "WinWaiting", WinWaiting{}, Group{}, WindowScaleAnimation{}, gap = 22, on = "night",
  picture{ "spinner", ImageSpinner{}, sprite = "loading:turning" }, text{ "titleText", size = 34, text = "@TITLE" } }
