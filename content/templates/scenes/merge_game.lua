-- The merge screen. Orders, board and item bar lie in one box of the canvas' reference size, the top bar hangs at the top,
-- the buttons stand at the bottom; on other screens more of the meadow shows.
local item, order, top_bar, sample = include "parts/item", include "parts/order", include "parts/top_bar", include "parts/board_sample"

local function orders()
    return scroll{ "tasksScroll", sideways = true, name = "tasksContent", top = 88, left = 0, right = 0, h = 252, gap = 10, pad = { 17, 0, 17, 0 },
        sample = {
            order("order", { "rabbit", items = { sample.sprite "aa6", sample.sprite "ab2" }, have = 2, gold = 64 }),
            order("order", { "bear", items = { sample.sprite "ac3", sample.sprite "ac6" }, have = 1, gold = 85, xp = 8 }),
            order("order", { "panda", items = { sample.sprite "ad3", sample.sprite "af5" }, have = 1, gold = 140, xp = 14 }),
            order("order", { "fox", items = { sample.sprite "ae3" }, have = 0, gold = 95, xp = 10 }),
        } }
end

local function board()
    return picture{ "board", sprite = "wood", w = 732, h = 932, top = 344,
        picture{ sprite = "bed", fill = 11 },
        grid{ "cellBacksContainer", cell = { 96, 96 }, gap = { 4, 4 }, columns = 7, fill = 18,
            sample = each(63, function() return picture{ sprite = "cell" } end) },
        picture{ sprite = "squares", tile = true, fill = 18 },
        grid{ "cellsContainer", cell = { 96, 96 }, gap = { 4, 4 }, columns = 7, fill = 18, sample = sample.cells },
        picture{ "selection", sprite = "selection", hidden = true, x = 0, y = 200, sample = true },
        box{ "itemsContainer", fill = 18 },
        template(picture{ "cellBackPrefab", sprite = "cell", CellBack{ image = "." } }),
        template(item{ "itemPrefab" }),
        template(box{ "cellPrefab", size = 96, Pointer{}, item{ "uiBoardItem" } }),
    }
end

local function item_bar()
    local function action(name, color, key, value)
        return button{ name, color = color, text = key, w = 140, h = 72, size = 26, hidden = true, sample = name == "btnSellItem" or nil,
            value and picture{ sprite = "icons:gold_icon", size = 32 }, value and text{ "buttonCaption", size = 26, sample = value } }
    end
    return picture{ "itemInfoPanel", sprite = "bar", w = 732, h = 96, top = 1288,
        slot{ "itemInfoSlot", size = 76, left = 12, sample = sample.sprite "aa6" },
        row{ "itemInfoHead", left = 104, top = 14, gap = 10, text{ "itemInfoName", size = 31, sample = "Rose" },
            tag{ "levelTag", label = "itemInfoLevel", sample = "Level 6" } },
        text{ "itemInfoHint", on = "soft", size = 20, left = 104, top = 54, sample = "Merge two to grow a Hyacinth" },
        row{ "next", right = 172, gap = 14, picture{ sprite = "arrow" }, slot{ "nextSlot", sprite = "slot_next", sample = sample.sprite "aa7" } },
        row{ "buttonsSection", right = 14, action("btnSellItem", "coral", "@SELL", "6") },
    }
end

local function page_buttons()
    local function nav(name, x, icon, key, count)
        local isHome = name == "btnBack"
        return press{ name, sprite = isHome and "nav_home" or "nav", icon = icon, inset = isHome and 10 or 8, x = x, y = isHome and 4 or 0,
            text{ on = "lawn", text = key, size = 21, bottom = -16 },
            count and badge{ "notification", top = -12, right = -10, sample = count } }
    end
    return box{ "pages", w = 768, h = 140, bottom = 24,
        nav("btnShop", -308, "icons:shop", "@SHOP"), nav("btnEvents", -158, "icons:events", "@EVENTS", "2"),
        nav("btnBack", 0, "icons:garden", "@GARDEN"), nav("btnTasks", 158, "icons:tasks", "@TASKS", "3"),
        nav("btnInventory", 308, "icons:bag", "@BAG"),
    }
end

return box{ "merge_game", fill = 0, Canvas{},
    picture{ "scenery", sprite = "meadow" },
    box{ "page", w = 768, h = 1536, orders(), board(), item_bar() },
    top_bar(),
    page_buttons(),
}
