-- The merge screen. Orders, board and item bar are in a box of the canvas' reference size; the top bar is anchored at
-- the top, the buttons at the bottom. Larger screens show more of the meadow. Hidden parts appear as soon as the player
-- can use them; samples show them.
local board_item, ribbon = include "parts/board_item", include "parts/ribbon"
local top_bar, sample, scenery = include "parts/top_bar", include "parts/board_sample", include "parts/scenery"
local piggy_card, board_events = include "parts/piggy_card", include "parts/board_events"

-- C++ copies the cell and its background 63 times. All backgrounds are equal: "squares" darkens every second one.
local function board()
  return picture{ "board", sprite = "wood", w = 732, h = 932, top = 344,
    picture{ sprite = "bed", fill = 11 },
    grid{ "cellBacksContainer", cell = { 96, 96 }, gap = { 4, 4 }, columns = 7, fill = 18,
      sample = each(63, function() return picture{ sprite = "cell" } end) },
    picture{ sprite = "squares", tile = true, fill = 18 },
    box{ "twinLight", Group{}, size = 96, hidden = true, picture{ sprite = "glow", size = 210, tint = "#FFF3A6" },
      picture{ sprite = "cell_gold" } },
    grid{ "cellsContainer", cell = { 96, 96 }, gap = { 4, 4 }, columns = 7, fill = 18, sample = sample.cells },
    picture{ "selection", sprite = "selection", hidden = true, y = 200, sample = true },
    template(picture{ "cellBackPrefab", sprite = "cell", CellBack{ image = "." } }),
    template(board_item "itemPrefab"),
    -- The pointer area also covers the gap around the cell, so that an item can be dropped there.
    template(box{ "cellPrefab", size = 96, box{ Pointer{}, size = 100 }, board_item "uiBoardItem",
      Cell{ dropItemAnim = "effects/drop_item", mergeItemAnim = "effects/merge_item" } }),
    box{ "rectBlockers", RectBlockers{}, fill = 18,
      template(picture{ "blockerPrefab", component "Game.MergeGames.MergeGame.UiRectBlocker"{ btnAction = "." }, Group{}, Button{}, sprite = "wood",
        clicks = true, w = 196, h = 196, picture{ "icon", sprite = "icons:lock", size = 64, y = 14 },
        button{ "btnUnlock", small = true, text = "@OPEN", w = 120, bottom = 18, hidden = true } }) },
  }
end

-- Explains merging. The screen's script shows it only to beginners, and the bar of a selected item covers it.
local function rule()
  local function plant(sprite, level)
    return picture{ sprite = sprite, size = 76, picture{ sprite = "items:flowers_" .. level, fill = 7 } }
  end
  return picture{ "rule", sprite = "bar", w = 732, h = 96, top = 1288, hidden = true, box{ "words", fill = 0,
    row{ left = 12, gap = 10, plant("slot", 1), plant("slot", 1), picture{ sprite = "arrow" }, plant("slot_next", 2) },
    text{ size = 31, left = 318, top = 14, text = "@RULE" },
    text{ on = "soft", size = 22, left = 318, top = 53, text = "@RULE_HINT" } } }
end

-- The selected item and its actions: at most two buttons. "Faster" costs diamonds, so it never appears where another one
-- has just been pressed: the place to the right of "Unlock" is kept for it.
local function item_bar()
  local function action(name, color, key, icon, price)
    return button{ name, color = color, label = "caption", text = key, w = 164, size = 26, hidden = true,
      picture{ sprite = icon, size = 32 },
      text{ price, size = 26 } }
  end
  return picture{ "itemInfoPanel", ItemInfoPanel{ group = "." }, Group{}, hidden = true, sample = true, sprite = "bar",
    w = 732, h = 96, top = 1288,
    picture{ "itemInfoSlot", sprite = "slot", size = 76, left = 12,
      picture{ "itemInfoIcon", fill = 7, sample = sample.sprite "aa6" } },
    press{ "btnItemInfo", sprite = "info", left = 58, top = 2, hidden = true },
    row{ left = 104, top = 14, gap = 10, text{ "itemInfoName", size = 31, sample = "Rose" },
      tag{ label = "itemInfoLevel", sample = "Level 6" } },
    text{ "itemInfoHint", on = "soft", size = 22, left = 104, top = 54, sample = "Merge two of them" },
    button{ "btnUndoButton", color = "cream", label = "caption", text = "@UNDO", w = 158, size = 26, left = 104,
      hidden = true },
    button{ "btnUnlockBox", label = "caption", text = "@UNLOCK", w = 156, size = 26, right = 178, hidden = true,
      text{ "unlockTime", size = 26 } },
    row{ "buttonsSection", right = 14, gap = 8,
      button{ "btnOpenChest", color = "gold", w = 140, size = 28, text = "@OPEN", hidden = true },
      button{ "btnSellItem", color = "coral", label = "caption", text = "@SELL", w = 158, size = 26, hidden = true,
        sample = true, picture{ sprite = "icons:gold_icon", size = 32 },
        text{ "sellPrice", size = 26, sample = "6" } },
      action("btnSpeedUpAds", "blue", "@FASTER", "play", "buttonCaption"),
      action("btnSpeedUp", "green", "@FASTER", "icons:diamonds_icon", "speedUpPrice"),
    },
  }
end

local function page_buttons()
  local function nav(name, x, icon, key, ...)
    local isHome = name == "btnBack"
    return press{ name, sprite = isHome and "nav_home" or "nav", icon = icon, inset = isHome and 10 or 8, x = x,
      y = isHome and 4 or 0, text{ Pointer{}, on = "lawn", text = key, size = 21, bottom = -16 }, ... }
  end
  return box{ "pages", OffTheEdge{}, w = 768, h = 140, bottom = 24,
    nav("btnShop", -308, "icons:shop", "@SHOP", ShopButton{ button = "." }), board_events(),
    nav("btnBack", 0, "icons:garden", "@GARDEN", BackToMainScreenButton{ button = "." }, EscKeyHandler{ button = "." },
      dot{ "notification", top = -12, right = -10, hidden = true }),
    nav("btnInventory", 308, "icons:bag", "@BAG", InventoryButton{ btnInventory = "." },
      picture{ "taskMark", sprite = "tick", top = -8, left = -8, hidden = true }),
  }
end

-- Animations of the board, in a loop or played once.
local figures = { "bubble_idle", "bubble_explosion", "blocker1_open_anim", "web_open_anim", "fountain_1_idle",
  "basket_1_idle" }
for _, item in ipairs(include "parts/growing") do figures[#figures + 1] = item .. "_idle" end
for _, name in ipairs(include "parts/boxes") do
  for _, what in ipairs{ "_idle", "_open", "_idle_open" } do figures[#figures + 1] = name .. "_1" .. what end
end

return scene{ "merge_game",
  MergeGameScene{ view = ".", orders = ".", inventory = "." },
  BoardView{ itemsAnimator = ".", hintController = ".", skeletonAnimContainer = "." },
  OrdersOnBoard{}, InventoryOnBoard{}, ItemsAnimator{}, PairHintController{},
  MusicInTurn{ pieces = { "garden", "morning", "market", "shore", "evening" }, ambience = "meadow" },
  SkeletonAnimContainer{ animAssets = each(figures, function(name) return "effects/" .. name end) },
  scenery(),
  box{ "page", w = 768, h = 1536, ribbon, piggy_card(true), board(), rule(), item_bar() },
  top_bar(),
  page_buttons(),
  include "parts/speaker",
  -- The effects are below all windows.
  box{ "effects", Canvas{ sorted = true, order = 97 }, EffectLayer{}, fill = 0 },
  box{ "itemsContainer", Canvas{ sorted = true, order = 98 }, fill = 0 },
  box{ "cellPopups", CellPopups{} },
}
