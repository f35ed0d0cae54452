-- Icons of the daily tasks, 96 x 96. The window looks them up by what a task counts.
group{ "daily_tasks_win", quality = 92 }

local function arrow(path)
  return line(path, "#FFFFFF", 10) .. line(path, "#FF9A2E", 5.5)
end

for name, picture in sorted{
  Merges = emoji("1f331", 25, 64, 52) .. emoji("1f331", 71, 64, 52) .. arrow "M24 32Q46 4 70 26M73 12L71.5 27.5L56 26",
  Tasks = emoji("1f430", 42, 54, 78) .. emoji("2764-fe0f", 76, 24, 40, { turn = 12 }),
  CurrencySpend_Energy = emoji("1fab4", 36, 50, 74) .. emoji("26a1", 72, 36, 54, { turn = 8 }),
  CurrencySpend_Gold = emoji("1f528", 34, 42, 66) .. emoji("1fa99", 66, 62, 58),
  CurrencySpend_Diamonds = emoji("1f6d2", 40, 50, 76) .. emoji("1f48e", 56, 30, 46),
} do
  mark{ "icon_" .. name, 96, 96, picture }
end
