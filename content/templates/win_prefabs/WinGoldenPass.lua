-- The Blossom Festival and its rewards.
local pass, falling = include "parts/pass_window", include "parts/falling"

local gold, energy, diamonds = "icons:gold_icon", "icons:energy_icon", "icons:diamonds_icon"

return pass{ "WinGoldenPass", scenery = "golden_pass_win:scenery", ground = "#4A9268",
  sides = "golden_pass_win:sides", key = "icons:blossom", position = "gp_scroll_pos",
  left = "people:panda", right = "people:fox", chest = "treasure:chest_open",
  air = falling(900),
  sample = { number = "5", value = 0.6, text = "12 of 20", time = "2d 14h", steps = {
    { number = 1, free = { energy, "15" }, paid = { energy, "30" }, state = "taken" },
    { number = 2, free = { gold, "20" }, paid = { gold, "40" }, state = "taken" },
    { number = 3, free = { energy, "15" }, paid = { energy, "30" }, state = "ready" },
    { number = 4, free = { gold, "25" }, paid = { gold, "50", diamonds, "15" }, state = "ready" },
    { number = 5, free = { "items:parcel_1", "" }, paid = { "items:parcel_1", "×2" }, state = "ahead" },
    { number = 6, free = { energy, "20" }, paid = { energy, "40" }, state = "ahead" },
    { number = 7, free = { gold, "30" }, paid = { gold, "60" }, state = "ahead" },
    { number = 8, free = { energy, "20" }, paid = { energy, "40", diamonds, "15" }, state = "ahead" } } } }
