-- A guest and what they want. Called once for the template, and for samples with
-- { guest, items = { picture, ... }, have = how many of them are there, gold, xp }.
local function wanted(sprite, isThere)
    return slot{ "item", sprite = isThere and "slot_have" or "slot", sample = sprite,
        picture{ "completed", sprite = "tick", right = -7, bottom = -7, hidden = not isThere } }
end

local function reward(icon, amount)
    return row{ "reward", gap = 4, picture{ "iconImage", sprite = icon, size = 32 }, text{ "iconText", size = 24, sample = amount } }
end

return function(name, order)
    local isReady = order and order.have == #order.items
    return box{ name, w = 176, h = 252,
        picture{ "npcImage", size = 102, top = 0, sample = order and "guests:" .. order[1] },
        picture{ "card", sprite = isReady and "card_ready" or "card_small", top = 98, w = 176, h = 142,
            row{ "taskItemsRoot", top = 12, gap = 8,
                sample = order and each(order.items, function(sprite, i) return wanted(sprite, i <= order.have) end) },
            row{ "rewardsPanel", bottom = 13, gap = 10, hidden = isReady,
                sample = order and not isReady and { reward("icons:gold_icon", order.gold), reward("icons:xp_points_icon", order.xp) } or nil },
            button{ "btnComplete", small = true, icon = "icons:gold_icon", w = 150, bottom = 10, hidden = not isReady, sample = isReady and order.gold or nil },
        },
    }
end
