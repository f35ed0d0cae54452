-- A daily task in one of three states: "Normal" has a progress bar, "Ready" is gold with a button, "Complete" is green
-- with a tick instead of the reward. `task` is a sample: { kind, caption, progress, part, item, amount }.
local reward = include "parts/reward"

local function prize(name, sprite, amount) return reward(sprite, amount, false, name, 92) end

local function row_of(name, look, task)
  task = task or {}
  local isReady, isComplete = look == "Ready", look == "Complete"
  local class = component("DailyTask" .. look .. "UI")
  return box{ name, w = 664, h = 140,
    class{ canvasGroup = isComplete and "." or nil, claimButton = isReady and "btnClaim" or nil }, Group{},
    picture{ sprite = isReady and "row_own" or isComplete and "prize_taken" or "row", fill = 0 },
    picture{ sprite = isComplete and "slot_have" or "slot", size = 108, left = 16,
      picture{ "taskIcon", size = 96, sample = task.kind and "daily_tasks_win:icon_" .. task.kind } },
    text{ "captionText", left = 142, right = 126, top = 26, align = "left", fit = true, size = 30,
      sample = task.caption },
    progress{ "progressSlider", label = "progressText", color = isComplete and "green" or isReady and "gold" or "green",
      w = isReady and 220 or 386, left = 140, bottom = 28, value = task.part or 0, sample = task.progress },
    isReady and button{ "btnClaim", small = true, w = 152, left = 374, bottom = 24, text = "@events:TAKE" },
    row{ "rewardsPanel", RewardsPanel{ rewardPrefab = "prizePrefab" }, right = 18, h = 92, gap = 8, hidden = isComplete,
      sample = task.item and not isComplete and prize("prize", task.item, task.amount) or nil },
    isComplete and picture{ "completeIcon", sprite = "tick", fillKind = "around", size = 60, right = 34 } }
end

return { row = row_of, prize = prize }
