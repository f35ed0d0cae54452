-- The rewards of the mine.
local pass = include "parts/pass_window"

local gold, sparks, diamonds = "icons:gold_icon", "icons:event_energy_icon", "icons:diamonds_icon"

return pass{ "WinMergeMiner", scenery = "merge_miner_win:scenery", ground = "#5E4473",
  sides = "merge_miner_win:sides", key = "icons:key", position = "mmp_scroll_pos",
  left = "merge_miner_win:miner", chest = "treasure:chest_open",
  sample = { number = "4", value = 0.57, text = "34 of 60", time = "2d 14h", steps = {
    { number = 1, free = { sparks, "10" }, paid = { sparks, "20" }, state = "taken" },
    { number = 2, free = { gold, "20" }, paid = { gold, "40" }, state = "taken" },
    { number = 3, free = { sparks, "10" }, paid = { sparks, "20" }, state = "ready" },
    { number = 4, free = { gold, "25" }, paid = { gold, "50", diamonds, "15" }, state = "ahead" },
    { number = 5, free = { "items:parcel_1", "" }, paid = { "items:parcel_1", "×2" }, state = "ahead" },
    { number = 6, free = { sparks, "15" }, paid = { sparks, "30" }, state = "ahead" },
    { number = 7, free = { gold, "30" }, paid = { gold, "60" }, state = "ahead" },
    { number = 8, free = { sparks, "15" }, paid = { sparks, "30", diamonds, "15" }, state = "ahead" } } } }
