-- The daily tasks and their rewards, presented by Lotte.
local task, host = include "parts/daily_task", include "parts/host"

local function bonus()
  return box{ "itemBonus", DailyTaskBonusUI{}, w = 664, h = 150, picture{ sprite = "offer", fill = 0 },
    row{ fill = 0, pad = { 14, 0, 18, 0 }, gap = 16, picture{ sprite = "treasure:chest", size = { 150, 125 } },
      column{ wide = true, gap = 14, text{ wide = true, align = "left", fit = true, size = 29, text = "@ALL" },
        progress{ "progressSlider", label = "progressText", color = "green", wide = true, value = 0.34,
          sample = "1 of 3" } },
      row{ "rewardsPanel", RewardsPanel{ rewardPrefab = "prizePrefab" }, gap = 8,
        sample = { task.prize("a", "items:parcel_1"), task.prize("b", "items:wand_1"),
          task.prize("c", "icons:diamonds_icon", "3") } } } }
end

return window{ "WinDailyTasks", w = 732, title = "@TITLE", gap = 16, pad = { 34, 70, 34, 34 },
  host("people:mouse", 240, 3.6, { free = true, top = -332 }),
  row{ gap = 14, text{ on = "soft", size = 25, text = "@NEW_IN" }, time{ label = "timerText", sample = "5:07:12" } },
  column{ "itemsLayout", gap = 12,
    sample = {
      task.row("a", "Complete", { kind = "Tasks", caption = "Grant guests’ wishes", progress = "Done", part = 1 }),
      task.row("b", "Ready", { kind = "Merges", caption = "Merge things on the board", progress = "Done", part = 1,
        item = "items:parcel_1" }),
      task.row("c", "Normal", { kind = "CurrencySpend_Energy", caption = "Use energy", progress = "63 of 100",
        part = 0.63, item = "icons:diamonds_icon", amount = "3" }) } },
  bonus(),
  template(task.row("itemTemplateNormal", "Normal")), template(task.row("itemTemplateReady", "Ready")),
  template(task.row("itemTemplateComplete", "Complete")), template(task.prize "prizePrefab"),
}
