-- Everything in front of the mine's board: the sign with the next reward, the actions and the bar of the selected item.
local over = {}

-- The sign. A tap opens the window with the rewards; points fly to the key on it. It swings when the screen opens, and
-- plays the clips "keys" when points arrive and "prize" when there are enough for a reward.
function over.prizes()
  return skeleton{ "sign", w = 556, h = 136, top = 96,
    press{ "prizePanel", UiPrizePanel{ button = "." }, sprite = "mine_screen:sign", fill = 0, pivot = { 0.5, 1 },
      progress{ "progressSlider", label = "progressText", color = "gold", w = 322, x = 32, y = -18, value = 0.57,
        sample = "34 of 60" },
      picture{ "emitterCoinsTarget", sprite = "icons:key", size = 58, x = -138, y = -18 },
      picture{ "chest", sprite = "mine_screen:chest", w = 100, h = 84, right = 2, top = 42, pivot = { 0.5, 0.1 } },
      tag{ "timeLeft", GameEventButton{ eventName = "event_merge_miner", timerGo = "." }, Pointer{},
        label = "timerText", size = 20, bottom = -12, sample = "2d 14h" },
      step{ "number", Pointer{}, label = "levelText", right = -12, bottom = -10, sample = "3" },
      picture{ "miner", sprite = "mine_screen:miner", clicks = true, size = 132, left = -26, top = 2,
        pivot = { 0.5, 0.1 } },
      box{ "news", fill = 0,
        dot{ "badge", BadgeMultiple{ badgeName = "merge_miner_new_item" }, top = 24, right = -10,
          hidden = true } } },
    clip{ "start", seconds = 1.8,
      prizePanel = { turn = { { 0, -2.4 }, { 0.4, 1.8, "inOutSine" }, { 0.8, -1.1, "inOutSine" },
        { 1.2, 0.5, "inOutSine" },
        { 1.6, 0, "inOutSine" } } },
      miner = { scale = { { 0, 0.7 }, { 0.4, 1, "outBack" } } } },
    clip{ "keys", seconds = 0.45,
      emitterCoinsTarget = { scale = { { 0, 1 }, { 0.1, 1.3, "outQuad" }, { 0.45, 1, "inOutSine" } },
        turn = { { 0, 0 }, { 0.12, -16, "outQuad" }, { 0.45, 0, "outBack" } } } },
    clip{ "prize", seconds = 0.9,
      chest = { y = { { 0, 0 }, { 0.16, 18, "outQuad" }, { 0.32, 0, "inQuad" }, { 0.42, 7, "outQuad" },
        { 0.54, 0, "inQuad" } },
        scaleY = { { 0, 1 }, { 0.06, 0.86, "outQuad" }, { 0.16, 1.08 }, { 0.36, 0.9 }, { 0.54, 1, "outBack" } } },
      number = { scale = { { 0.3, 1 }, { 0.45, 1.35, "outQuad" }, { 0.9, 1, "inOutSine" } } },
      miner = { turn = { { 0, 0 }, { 0.2, -7, "inOutSine" }, { 0.5, 6, "inOutSine" }, { 0.9, 0, "inOutSine" } } } } }
end

-- Directly above the selected item: one of these buttons
function over.actions()
  local function action(name, key, icon, price, sample)
    return button{ name, small = true, text = key, w = 156, hidden = true, sample = sample and true,
      picture{ sprite = icon, size = 32 }, text{ price, size = 24, sample = sample } }
  end
  return row{ "cellActionPanel", UiCellActionPanel{}, gap = 8, hidden = true, sample = true, x = 48, y = 94,
    action("btnDrop", "@merge_miner:DIG", "icons:event_energy_icon", "dropPrice", "5"),
    button{ "btnDropRemain", small = true, w = 156, hidden = true },
    action("btnUnlock", "@merge_miner:FINISH", "icons:diamonds_icon", "unlockPrice"),
    press{ "btnUnlockItemInfo", sprite = "card_small", size = 92, hidden = true,
      picture{ "unlockItemIcon", fill = 9 } } }
end

-- Explains the mine in the place where otherwise the selected item is described.
function over.rule()
  return picture{ sprite = "bar", w = 732, h = 96, top = 1288,
    row{ left = 14, gap = 8, slot{ size = 72, item = "icons:pick" }, picture{ sprite = "arrow" },
      slot{ size = 72, item = "icons:key" } },
    text{ size = 31, left = 232, top = 14, text = "@merge_miner:RULE" },
    text{ on = "soft", size = 22, left = 232, top = 53, text = "@merge_miner:RULE_HINT" } }
end

function over.item_bar()
  local content = box{ "group", Group{}, fill = 0, picture{ sprite = "slot", size = 76, left = 12,
      picture{ "itemInfoIcon", fill = 4, sample = "mine_things:cart_1" } },
    row{ left = 106, top = 14, gap = 10, text{ "itemInfoName", size = 31, sample = "Gem Cart" },
      tag{ label = "itemInfoLevel", sample = "Level 1 of 1" } },
    text{ "itemInfoHint", on = "soft", size = 22, fit = true, left = 106, right = 88, top = 54, h = 28,
      align = "left", sample = "Small finds come out of it" },
    press{ "btnItemInfo", sprite = "info", size = 52, right = 22 } }
  return picture{ "itemInfoPanel", MineItemBar{}, Clip{}, sprite = "bar", w = 732, h = 96, top = 1288, hidden = true,
    sample = true, content }
end

function over.way_back()
  return box{ "pages", OffTheEdge{}, w = 768, h = 140, bottom = 24,
    press{ "btnBack", BackToMainScreenButton{ button = "." }, CurrencyUIHandlerStub{}, EscKeyHandler{ button = "." },
      sprite = "nav_home", icon = "icons:garden", inset = 10, y = 4,
      text{ Pointer{}, on = "night", text = "@merge_miner:GARDEN", size = 21, bottom = -16 },
      dot{ "notification", top = -12, right = -10, hidden = true } } }
end

return over
