-- The piggy bank in Lotte's study. Orders fill it. Once the mark is reached it can be bought; before that, its button
-- leads to the merge board.
local piggy_bank, host = include "parts/piggy_bank", include "parts/host"
local answering_button = include "parts/answering_button"

local function study()
  return box{ w = 664, h = 430, picture{ sprite = "piggy_bank_win:study", fill = 0 },
    host("people:mouse", 222, 3.4, { left = 22, bottom = 112 }),
    box{ w = 380, h = 330, x = 70, y = 6, piggy_bank "piggyImageAnim" } }
end

-- The bar from 0 to the limit, with a mark where the piggy bank can be opened.
local function savings()
  return box{ w = 664, h = 104,
    bar{ "progressSlider", color = "gold", w = 580, left = 18, top = 14, sample = 0.58,
      box{ "progressIcon1", left = 171, w = 44, h = 100, top = -5, picture{ sprite = "piggy_bank_win:mark", top = 0 },
        text{ "limit1Text", size = 26, top = 50, sample = "50" } } },
    picture{ sprite = "items:diamonds_4", size = 92, right = 16, top = -15 },
    text{ "limit2Text", size = 26, right = 32, top = 70, w = 60, align = "center", sample = "150" } }
end

return window{ "WinPiggyBank", w = 732, title = "@TITLE", color = "gold", pad = { 34, 30, 34, 38 }, gap = 16,
  study(),
  row{ sprite = "popup", on = "pill", free = true, top = 416, h = 64, pad = { 20, 0, 24, 4 }, gap = 8,
    picture{ sprite = "icons:diamonds_icon", size = 48 }, text{ "curValueText", size = 40, sample = "87" } },
  space{ h = 14 }, savings(),
  text{ "infoText", wide = true, wrap = true, size = 30,
    sample = "Every wish you grant adds diamonds.\nAt 50 you can buy them all." },
  answering_button{ buys = true, label = "btnOkCaption", sample = "0.99" },
}
