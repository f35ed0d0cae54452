-- Harvest Days: a greeting by Hanna, all rewards on one bar, and the progress to the next one.
local gift, host, falling = include "parts/gift", include "parts/host", include "parts/falling"

local function stall()
  return box{ w = 664, h = 440, picture{ sprite = "collect_rewards_event_win:fields", fill = 0 },
    falling(640, { "#FFC24A", "#F58A5E", "#FFE07A", "#E9A83C" }),
    host("people:hamster", 248, 2.8, { left = 30, bottom = 94 }),
    picture{ sprite = "collect_rewards_event_win:table", left = 14, bottom = 14 },
    speech{ "bubble", label = "charText", w = 368, size = 27, left = 286, top = 48, tail = 62, beside = true,
      text = "@HANNA" },
    time{ "timerPanel", label = "timerText", color = "violet", bottom = -14, sample = "2d 14h" } }
end

-- A section of the bar with the reward at its end. `part` is a sample: { value, picture }
local function segment(name, isLast, part)
  local size, mark = isLast and 80 or 56, isLast and -43 or -22
  return box{ name, RewardProgressSegment{}, h = 124,
    bar{ "progressSlider", color = "violet", w = isLast and 78 or 58, left = 0, right = isLast and -28 or 0, bottom = 4,
      sample = part and part[1] },
    picture{ "plate", sprite = "prize", size = size, right = isLast and -62 or -size / 2, bottom = 50,
      row{ "rewardsPanel", RewardsPanel{}, size = size, gap = -6, sample = part and gift("reward", size, part[2]) } },
    picture{ "iconProgress", sprite = "step", size = 44, right = mark, bottom = 0, hidden = true,
      sample = part and part[1] < 1 or nil },
    picture{ "iconComplete", sprite = "step_done", size = 44, right = mark, bottom = 0, hidden = true,
      sample = part and part[1] == 1 or nil } }
end

-- The sections are in reverse order, so that each one is drawn over the next.
local function chain()
  local prizes = { "parcel_1", "flowers_5", "energy_2", "scissors_1", "gift_1", "birds_6", "gold_3", "hourglass_1",
    "wand_1", "gift_pink_1" }
  return each(#prizes, function(i)
    local place = #prizes + 1 - i
    return segment("part", i == 1, { place < 4 and 1 or place == 4 and 0.6 or 0, "items:" .. prizes[place] })
  end)
end

return window{ "WinCollectRewardsEvent", w = 732, title = "@TITLE", color = "violet", gap = 20,
  pad = { 34, 30, 34, 38 },
  stall(),
  column{ sprite = "band_violet", w = 664, pad = { 12, 16, 12, 12 },
    row{ "mainProgressBar", CollectRewardsProgress{ segment = "@segment", finalSegment = "@finalSegment" },
      class = "ProgressHorizontalLayoutGroup", w = 640, h = 130, gap = 0, pad = { 0, 0, 58, 0 }, reverse = true,
      sample = chain() } },
  row{ gap = 16, picture{ sprite = "icons:basket", size = 64 },
    bar{ "localProgressBar", color = "violet", w = 440, sample = 0.6,
      text{ "localProgressText", on = "lawn", size = 24, y = 1, sample = "108 of 180" } } },
  button{ "btnOk", large = true, text = "@common:BTN_PLAY" },
  template(segment "segment"), template(segment("finalSegment", true)), template(gift("rewardPrefab", 60)),
}
