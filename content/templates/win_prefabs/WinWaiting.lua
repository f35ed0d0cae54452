-- A spinning water lily, and a text that says what the game is waiting for.
return column{ "WinWaiting", WinWaiting{}, Group{}, WindowScaleAnimation{}, gap = 12, sprite = "card",
  pad = { 48, 36, 48, 32 },
  picture{ "spinner", ImageSpinner{}, sprite = "loading:turning" }, text{ "titleText", size = 34, text = "@TITLE" } }
