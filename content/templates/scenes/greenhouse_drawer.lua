-- The close-up of the greenhouse: the drawer of the workbench in a frame, above the darkened scene.
local things, hidden = include "parts/places/greenhouse_things", include "parts/hidden_thing"
local search_panel = include "parts/search_panel"

return scene{ "greenhouse_drawer", Canvas{ sorted = true, order = 10 }, Group{},
  HoLocation{ interface = ".", hint = "effects/search_hint", found = "effects/search_found",
    miss = "effects/search_miss", celebration = "effects/celebration" },
  SceneItemsCollection{}, PolygonsCache{}, PolygonsController{},
  picture{ sprite = "shade", fill = -200 },
  picture{ "frame", sprite = "window", w = 708, h = 544, y = 60,
    picture{ "drawer", sprite = "greenhouse_drawer:drawer", w = 640, h = 470, y = -3,
      each(things.drawer, function(thing) return hidden("greenhouse_drawer", thing, 1) end) },
    ribbon{ "title", text = "@DRAWER", w = 380, top = -46 },
    press{ "btnBack", EscKeyHandler{ button = "." }, sprite = "close", top = -14, right = -14 } },
  search_panel({
    { "greenhouse_drawer:compass", "Compass" }, { "greenhouse_drawer:ring", "Ring" },
    { "greenhouse_drawer:die", "Die", found = true }, { "greenhouse_drawer:magnet", "Magnet" },
    { "greenhouse_drawer:chestnut", "Chestnut" }, { "greenhouse_drawer:puzzle_piece", "Puzzle" },
  }, {}),
  box{ "effects", fill = 0 },
}
