-- The main screen: the garden, and over it the way to the board, to finds and gardens. The garden of now takes the
-- place of `decorPlaceholder`.
local top_bar, garden = include "parts/top_bar", include "parts/garden"

local function nav(name, x, icon, key, ...)
  return press{ name, sprite = "nav", icon = icon, w = 104, h = 94, inset = 10, x = x, y = 4,
    text{ on = "lawn", text = key, size = 23, bottom = -17 }, ... }
end

return scene{ "main_screen", MainScreen{},
  MusicInTurn{ pieces = { "theme" }, ambience = "meadow" },
  box{ "decorPlaceholder", fill = 0,
    sample = { garden("cottage", { cottage = true, tree = true, fountain = true, path = true }) } },
  top_bar(),
  box{ "footerPanel", Group{}, OffTheEdge{}, RectTransformAnim{ shiftVector = { 0, -100 } }, w = 768, h = 150,
    bottom = 22,
    nav("btnCollections", -292, "icons:books", "@COLLECTIONS",
      badge{ "collectionsCounter", label = "collectionsCount", top = -12, right = -10, hidden = true, sample = "2" }),
    press{ "btnPlay", sprite = "btn_play", w = 336, h = 120, y = 8, on = "gold",
      row{ gap = 12, fill = 0, pad = { 10, 0, 22, 8 }, picture{ CurrencyUIHandlerStub{}, sprite = "icons:plant", size = 84 },
        text{ text = "@PLAY", size = 58 } } },
    nav("btnDecorWin", 292, "icons:garden", "@GARDENS") },
  box{ "btnRateUsAnim", Group{}, OffTheEdge{}, RectTransformAnim{ shiftVector = { -70, 0 } }, x = -324, top = 122,
    w = 84, h = 96,
    press{ "btnRateUs", sprite = "nav", icon = "icons:heart", inset = 12, top = 0, hidden = true, sample = true,
      tag{ color = "blue", label = "rateUsReward", size = 20, bottom = -20, sample = "+20" } } },
  box{ "btnBackAnim", Group{}, OffTheEdge{}, RectTransformAnim{ shiftVector = { 0, -100 } }, w = 768, h = 150,
    bottom = 22, hidden = true, nav("btnBack", -292, "icons:garden", "@BACK", EscKeyHandler{ button = "." }) },
  row{ "trophyMessage", OffTheEdge{}, sprite = "popup", on = "pill", pad = { 22, 14, 22, 18 }, top = 130, hidden = true,
    text{ size = 26, text = "@TROPHIES" } },
  box{ "appExitHandler", AppExitHandler{}, fill = 0,
    row{ "exitMessage", OffTheEdge{}, sprite = "popup", on = "pill", pad = { 22, 14, 22, 18 }, bottom = 200, hidden = true,
      text{ size = 26, text = "@EXIT" } } },
}
