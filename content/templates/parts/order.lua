-- A guest and what they want: the ribbon's cell. Called once for the template, and for samples with
-- { guest, items = { picture, ... }, have = how many of them are there, gold, xp }. All that is seen lies in "body", which
-- moves within the ribbon.
local function wanted(name, sprite, isThere)
  return slot{ name, UiTaskBoardItem{ taskBack = "." }, sprite = isThere and "slot_have" or "slot", sample = sprite,
    Pointer{}, picture{ "completed", sprite = "tick", right = -7, bottom = -7, hidden = true, sample = isThere or nil },
    tag{ "saleLabel", color = "coral", text = "@merge_game:SALE", top = -12, hidden = true } }
end

local function reward(name, icon, amount)
  return row{ name, TaskRewardObject{}, gap = 4, picture{ "iconImage", size = 32, sample = icon },
    text{ "iconText", size = 24, sample = amount } }
end

return function(name, order)
  local isReady = order and order.have == #order.items
  return box{ name, TaskCell{}, w = 176, h = 252,
    box{ "body", fill = 0,
      picture{ "npcImage", size = 102, top = 0, sample = order and "guests:" .. order[1] },
      particles{ "thanks", y = 96, area = { 110, 16 }, hidden = true, sprites = { "icons:heart", "icons:heart", "spark" },
        colors = { "#FFFFFF" }, count = 6, seconds = 0.25, life = { 0.5, 0.8 }, speed = { 70, 120 }, angle = { 70, 110 },
        size = { 22, 34 }, drag = 1.5, scale = { { 0, 0.4 }, { 0.25, 1, "outBack" }, { 0.75, 1 }, { 1, 0, "inQuad" } } },
      picture{ "card", sprite = isReady and "card_ready" or "card_small", top = 98, w = 176, h = 142,
        row{ "taskItemsRoot", top = 12, gap = 8,
          sample = order and each(order.items, function(sprite, i) return wanted("item", sprite, i <= order.have) end) },
        row{ "rewardsPanel", bottom = 13, gap = 10, hidden = isReady,
          sample = order and not isReady and { reward("reward", "icons:gold_icon", order.gold),
            reward("reward", "icons:xp_points_icon", order.xp) } or nil },
        button{ "btnComplete", small = true, icon = "icons:gold_icon", text = "", w = 150, bottom = 10, hidden = true,
          sample = isReady and order.gold or nil },
      } },
    template(wanted "taskItemPrefab"), template(reward "rewardPrefab"),
  }
end
