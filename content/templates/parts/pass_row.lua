-- A row of a pass: its number on the line, the free reward on the left, the paid one on the right. Called once for the
-- template, and for samples with { number, free, paid, state }. A reward is a list of picture, amount, picture, amount
-- ...; the states are "ahead", "ready", "taken" and "half" (only the free reward was collected). All paid rewards have
-- a lock unless `bought`.
local gift = include "parts/gift"

local function rewards(prizes)
  local shown = {}
  for i = 1, #(prizes or {}), 2 do shown[#shown + 1] = gift("reward", 92, prizes[i], prizes[i + 1]) end
  return shown
end

-- A reward that can be collected is on gold, with a button; a collected one is pale with a tick. The two halves are
-- mirrored: `away` is the distance from the outer edge.
local function half(isPaid, prizes, state)
  local function out(away, p)
    p[isPaid and "right" or "left"] = away
    return p
  end
  return box(out(0, { w = 352, top = 0, bottom = 0,
    box{ "contentCanvasGroup", Group{ alpha = state == "taken" and 0.4 or 1 }, fill = 0,
      picture(out(0, { sprite = isPaid and "prize_paid" or "prize", w = 216, h = 108 })),
      button(out(222, { "claimBtn", small = true, w = 98, text = "@events:TAKE", hidden = true,
        sample = state == "ready" or nil,
        skeleton(out(-222, { "light", free = true, w = 216, h = 108,
          picture{ "gold", sprite = "prize_ready", fill = 0 }, clip{ "idle", seconds = 1.8, loop = true,
            gold = { alpha = { { 0, 1 }, { 0.9, 0.72, "inOutSine" }, { 1.8, 1, "inOutSine" } } } } })) })),
      row(out(0, { "rewardsPanel", RewardsPanel{}, w = 216, h = 108, gap = -4, pad = { 6, 0, 6, 0 },
        sample = rewards(prizes) })) },
    picture(out(246, { "checkMark", sprite = "tick", size = 48, hidden = true, sample = state == "taken" or nil })),
    box(out(0, { "claimBtnExt", Pointer{}, Button{}, w = 216, h = 108 })) }))
end

return function(name, step)
  step = step or {}
  local number, isReached = step.number and tostring(step.number), step.state and step.state ~= "ahead"
  local function side(isPaid, prizes)
    local state = step.state
    if state == "half" then state = isPaid and "ready" or "taken" end
    if isPaid and not step.bought then state = "ahead" end
    return half(isPaid, prizes, state)
  end
  return box{ name, GoldenPassItem{}, w = 704, h = 128,
    box{ "back1", fill = 0 }, picture{ "back2", sprite = "pass_row", fill = 2, hidden = true,
      sample = step.number and step.number % 2 == 0 or nil },
    box{ "incompletePanel", fill = 0, picture{ sprite = "pass_twig", w = 300 },
      picture{ sprite = "pass_line", top = 0, bottom = 0 },
      picture{ sprite = "step", text{ "indexText", size = 25, y = 1, sample = number } } },
    box{ "completePanel", fill = 0, hidden = true, sample = isReached or nil,
      picture{ sprite = "pass_twig_done", w = 300 }, picture{ sprite = "pass_line_done", top = 0, bottom = 0 },
      picture{ sprite = "step_paid",
        text{ "indexTextCompleted", on = "violet", size = 27, y = 1, sample = number } } },
    side(false, step.free), side(true, step.paid),
    picture{ "lockIcon", sprite = "icons:lock", size = 50, right = 246, hidden = true,
      sample = step.number and not step.bought or nil },
    template(gift("rewardPrefab", 92)) }
end
