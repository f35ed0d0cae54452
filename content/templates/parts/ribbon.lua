-- The ribbon of orders on the merge screen. Higher than the cards, since the guests' heads rise above them and hop.
local order, sample = include "parts/order", include "parts/board_sample"
local daily_card, week_card = include "parts/daily_card", include "parts/week_card"
local mine_card, contests = include "parts/mine_card", include "parts/cup_cards"

-- A small card that is no order: a picture that can be pressed.
local function special(name, component, button, content)
  return box{ name, component, w = 112, h = 252, hidden = true,
    box{ "body", fill = 0, press{ button, sprite = "card_small", top = 98, w = 112, h = 142, content,
      badge{ "notifCounter", top = -10, right = -8 } } } }
end

return scroll{ "taskBoard", TaskBoard{ scroll = "." }, sideways = true, open = true, name = "contentRt", top = 28, left = 0, right = 0,
  h = 312, gap = 10, pad = { 17, 60, 17, 0 },
  special("stack", ItemsStack{}, "button", slot{ "iconSlot" }),
  special("decorNotification", DecorNotifications{}, "btnAction", picture{ sprite = "icons:garden", size = 76 }),
  daily_card(true),
  box{ "noTaskPanel", NoTaskPanel{}, w = 352, h = 252, hidden = true,
    box{ "body", fill = 0, picture{ sprite = "card_small", top = 98, w = 352, h = 142,
      text{ "captionText", size = 26, w = 316, wrap = true, text = "@merge_game:RENOVATE_ROOMS" } } } },
  week_card(true), mine_card(), contests,
  template(order "taskCellPrefab"),
  sample = {
    order("order", { "rabbit", items = { sample.sprite "aa6", sample.sprite "ab2" }, have = 2, gold = 64 }),
    order("order", { "bear", items = { sample.sprite "ac3", sample.sprite "ac6" }, have = 1, gold = 85, xp = 8 }),
    order("order", { "panda", items = { sample.sprite "ad3", sample.sprite "af5" }, have = 1, gold = 140, xp = 14,
      more = { "icons:diamonds_icon", 3 } }),
    order("order", { "fox", items = { sample.sprite "ae3" }, have = 0, gold = 95, xp = 10, endsDay = true }),
  } }
