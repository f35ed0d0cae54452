-- Empty: whoever tests the game adds the buttons that they need. `Open("WinCheats")` in the console shows it.
return window{ "WinCheats", title = "@TITLE", outside = true }
