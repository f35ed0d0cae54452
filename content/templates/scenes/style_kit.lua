-- A page with all widgets of the game's style, to look at and to try. Opened with `workshop` in the developer console.
local item, sample, scenery = include "parts/item", include "parts/board_sample", include "parts/scenery"
local ordered_item = include "parts/ordered_item"
local wished = { "aa5", "ab2", "ac3", "ad4" }

local function part(key, ...)
  return card{ sprite = "row", wide = true, pad = { 20, 12, 20, 18 }, gap = 14,
    text{ on = "soft", size = 22, text = key }, ... }
end

local function colors(small)
  return row{ gap = 10, each({ "green", "blue", "coral", "gold", "cream" }, function(color)
    return button{ color = color, small = small, w = 124, size = small and 22 or 26, text = "@BUY" }
  end) }
end

local function letters(ground, sprite, key, height)
  return row{ sprite = sprite, on = ground, w = 150, h = height, text{ size = 26, text = key } }
end

local function changed(name, effect, settings)
  return picture{ name, sprite = sample.sprite "ac5", size = 76,
    ShaderEffectsUI{ effectsList = { { name = effect, jsonSettings = settings } } } }
end

return scene{ "style_kit", Pointer{},
  StyleKit{ burst = "effects/celebration", spark = "effects/merge_item" },
  scenery(),
  card{ "page", w = 732, top = 24, bottom = 24, pad = { 16, 16, 16, 16 }, gap = 14,
    row{ wide = true, h = 60, gap = 14, press{ "btnBack", sprite = "gear", icon = "icons:garden" },
      text{ wide = true, size = 38, text = "@TITLE" }, space{ w = 52 } },
    scroll{ "list", wide = true, tall = true, soft = true, gap = 14, pad = { 0, 12, 0, 12 },
      part("@BUTTONS", colors(false), colors(true),
        row{ gap = 14, button{ "btnWindow", color = "blue", w = 300, text = "@OPEN_WINDOW" },
          button{ "btnBurst", color = "gold", w = 300, icon = "icons:sparkle", text = "@BURST" } }),
      part("@SETTINGS", row{ gap = 24, toggle{ "tglOn", value = true }, toggle{ "tglOff" },
        slider{ "slider", w = 340, value = 0.6 } },
        row{ gap = 16, field{ "nameField", hint = "@YOUR_NAME" },
          slider{ "bar", w = 200, value = 0.6, knob = false } }),
      part("@MONEY", row{ gap = 34, counter{ icon = "icons:energy_icon", text = "86" },
        counter{ "gold", CurrencyCounter{ currency = "Gold" }, plus = false, sample = "1,250" },
        counter{ icon = "icons:diamonds_icon", text = "48", plus = false } }),
      part("@MARKS", row{ gap = 12, tag{ text = "@NEW" }, tag{ color = "coral", text = "@SALE" },
        tag{ color = "green", text = "@DONE" },
        tag{ color = "gold", text = "@BEST" }, badge{ text = "3" }, picture{ sprite = "tick" },
        picture{ sprite = "arrow" } },
        row{ gap = 12, slot{ item = sample.sprite "aa6" }, slot{ sprite = "slot_have", item = sample.sprite "ab2" },
          slot{ sprite = "slot_next", item = sample.sprite "aa7" },
          each({ "aa5", "ac3", "ad4" }, function(key) return picture{ sprite = "cell",
            picture{ sprite = "ground", y = -38 }, picture{ sprite = sample.sprite(key), size = 84 } } end) }),
      part("@WISHES", scroll{ "wishes", PlainTaskBoard{ taskScroll = ".", itemsAtStart = wished }, name = "wishRow",
        sideways = true, wide = true, h = 84, gap = 12,
        sample = each(wished, function(key) return ordered_item("item", sample.sprite(key)) end) }),
      part("@EFFECTS", row{ gap = 12, changed("grey", "Grayscale"), changed("bright", "Highlight", '{"amount":1.5}'),
        changed("red", "ColorOverlay", '{"color":{"r":1,"g":0.5,"b":0.4,"a":1}}'), changed("turned", "HSXA", '{"hue":140}'),
        changed("glowing", "Glow", '{"distance":9,"color":{"r":1,"g":0.9,"b":0.3,"a":1}}'),
        changed("light", "BlendMode", '{"blendMode":2}'),
        box{ "misty", SoftMask{ sprite = "kit:glow" }, size = 90, picture{ sprite = sample.sprite "ac5", size = 90 } } }),
      part("@LETTERS", row{ gap = 10, letters("green", "btn_green", "@GREEN", 72),
        letters("gold", "btn_gold", "@GOLD", 72), letters("pill", "pill", "@PILL", 46) },
        text{ "curved", TMP_WarpText{ yCurveScaling = 130 }, on = "gold", size = 44, w = 520, h = 84, valign = "bottom",
          text = "@TITLE" },
        text{ wide = true, wrap = true, size = 26, text = "@STORY" },
        text{ on = "soft", wide = true, wrap = true, size = 22, text = "@QUIET" }),
      part("@PANELS", row{ gap = 12, each({ "card", "card_small", "card_ready", "row_best", "inset" }, function(sprite)
        return picture{ sprite = sprite, w = 112, h = 100 }
      end) }),
      part("@GROWS", each({ "aa", "ab", "ac", "ad", "ae", "af", "ag" }, function(chain)
        return row{ gap = 4, each(7, function(level) return picture{ sprite = "cell_plain", size = 86,
          picture{ sprite = sample.sprite(chain .. level), size = 72 } } end) }
      end)),
    },
  },
  box{ "effects", fill = 0 }, template(ordered_item "taskCellPrefab"),
}
