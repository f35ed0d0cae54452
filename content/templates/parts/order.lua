-- An order: a guest and the items that they want. Called once for the template, and for samples with { guest, items = {
-- picture, ... }, have = how many of them the player has, gold, xp, more = { picture, amount } }, and `endsDay` for the
-- order that pays the suitcase. Everything visible is in "body", which is animated within the row.
local ordered_item = include "parts/ordered_item"

-- The number overlaps the edge of the picture, so that three rewards fit on a card.
local function reward(name, icon, amount)
  return row{ name, TaskRewardObject{}, gap = -6, on = "wood", picture{ "iconImage", size = 32, sample = icon },
    text{ "iconText", size = 23, sample = amount and "+" .. amount } }
end

return function(name, order)
  local isReady = order and order.have == #order.items
  local card = isReady and "card_ready" or order and order.endsDay and "card_gold" or "card_small"
  return box{ name, TaskCell{}, w = 176, h = 252,
    box{ "body", fill = 0,
      picture{ "npcImage", size = 102, top = 0, sample = order and "guests:" .. order[1] },
      picture{ "card", sprite = card, top = 98, w = 176, h = 142,
        row{ "taskItemsRoot", top = 7, gap = 8,
          sample = order and each(order.items, function(sprite, i)
            return ordered_item("item", sprite, i <= order.have)
          end) },
        row{ "rewardsPanel", bottom = isReady and 35 or 11, gap = 5,
          sample = order and { reward("reward", "icons:gold_icon", order.gold),
            reward("reward", "icons:xp_points_icon", order.xp),
            order.more and reward("reward", table.unpack(order.more)) } or nil },
        -- Extends beyond the card, so that the rewards fit above it.
        button{ "btnComplete", small = true, text = "@merge_game:BTN_TASK_COMPLETE", w = 130, bottom = -9, hidden = true,
          sample = isReady or nil },
        picture{ "suitcase", sprite = "items:suitcase_1", size = 68, top = -74, right = -14, turn = 9, hidden = true,
          sample = order and order.endsDay },
      } },
    template(ordered_item "taskItemPrefab"), template(reward "rewardPrefab"),
  }
end
