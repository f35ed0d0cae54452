-- The main screen: the garden, and over it the way to the board, to collections, gardens and live events.
local top_bar, garden, spot = include "parts/top_bar", include "parts/garden", include "parts/decor_spot"
local cottage = include("parts/gardens")[1]

local function event(name, icon, time, color, count)
  return press{ name, sprite = "nav", icon = icon, inset = 7, w = 84, h = 76,
    tag{ color = color, label = "timeText", sample = time, bottom = -17 },
    badge{ "counter", top = -11, right = -11, hidden = true, sample = count } }
end

local function nav(name, x, icon, key, counter, count)
  return press{ name, sprite = "nav", icon = icon, w = 104, h = 94, inset = 10, x = x, y = 4,
    text{ on = "lawn", text = key, size = 23, bottom = -17 },
    badge{ counter, top = -12, right = -10, hidden = true, sample = count } }
end

return scene{ "main_screen",
  garden("cottage", { cottage = true, tree = true, fountain = true, path = true },
    box{ "spots", fill = 0, sample = each({ "240", "280", "1,330" }, function(price, i)
      local name, x, y, icon = table.unpack(cottage[4 + i])
      return spot(name, x, y, "icons:" .. icon, price, i < 3)
    end) }),
  top_bar(),
  column{ "rightPanel", right = 18, top = 122, gap = 40, h = 460, align = "top",
    event("btnTournament", "icons:events", "2d 4h", "blue", "1"), event("btnMine", "icons:pick", "18:32", "coral"),
    event("btnPass", "icons:ticket", "12d", "blue", "3"), event("btnCalendar", "icons:gift", "5:07", "green") },
  box{ "footerPanel", OffTheEdge{}, w = 768, h = 150, bottom = 22,
    nav("btnCollections", -292, "icons:books", "@COLLECTIONS", "collectionsCounter", "2"),
    press{ "btnPlay", sprite = "btn_play", w = 336, h = 120, y = 8, on = "gold",
      row{ gap = 12, fill = 0, pad = { 10, 0, 22, 8 }, picture{ sprite = "icons:plant", size = 84 },
        text{ text = "@PLAY", size = 58 } } },
    nav("btnDecorWin", 292, "icons:garden", "@GARDENS", "decorCounter", "3") },
  template(spot("spotPrefab", 0, 0)),
}
