-- A place in which things are hidden: the greenhouse in the rain. Its script is scenes/greenhouse.lua.
local places, things = include "parts/places/greenhouse", include "parts/places/greenhouse_things"
local hidden, search_panel = include "parts/hidden_thing", include "parts/search_panel"

-- From the back to the front. Some are there at times only: the script switches them.
local changes = { rainbow = true, rain = true, rose_dry = true, rose_new = true }
local layers = { "view", "rainbow", "rain", "room", "rose_dry", "rose_new", "stand", "bench_top", "bench_shelf",
  "floor_left", "floor_right", "light", "near_left", "near_right" }
local groups = { search = "greenhouse", quest = "greenhouse_quest_items" }

-- What lies on a large picture.
local function on(name)
  return each({ "search", "quest" }, function(list)
    return each(things[list], function(thing)
      return each(#thing - 3, function(i)
        return (thing[3 + i].over or thing.over) == name and hidden(groups[list], thing, i)
      end)
    end)
  end)
end

local function layer(name)
  local x, y, w, h = table.unpack(places[name])
  local shown = picture{ name, sprite = "greenhouse:" .. name, left = x, top = y, w = w, h = h, tile = name == "rain",
    changes[name] and SceneItemSprite{} }
  -- It falls by one picture, a little aside, again and again.
  if name == "rain" then
    shown = skeleton{ "falling", fill = 0, shown,
      clip{ "start", seconds = 0.9, loop = true, rain = { y = { { 0, 0 }, { 0.9, -256 } } } } }
  end
  return { shown, on(name) }
end

-- Where a tool is used. Things that lie before one are touched first.
local function target(name)
  local x, y, w, h = table.unpack(things.targets[name])
  return box{ name, SceneItemRect{}, left = x, top = y, w = w, h = h,
    Polygon{ polyPaths = { { { -w / 2, -h / 2 }, { w / 2, -h / 2 }, { w / 2, h / 2 }, { -w / 2, h / 2 } } },
      Area = w * h } }
end

-- The place, which the player moves and zooms. What lies in it is counted from the corner of its middle part.
local function place(w, h, left, top)
  return box{ "background", Canvas{ inScene = true }, w = w, h = h, x = w / 2, y = h / 2,
    box{ "location", w = 768, h = 1536, left = left, top = top,
      each({ "drawer", "rose" }, target), each(layers, layer) },
    picture{ "darkness", SceneItemSprite{}, FlashlightEffect{ radius = 210 }, sprite = "white", tint = "#0B1734E8",
      fill = 0 },
    box{ "effects", fill = 0 } }
end

return box{ "greenhouse", ScenesManagerHelperBegin{}, SceneResLoader{ _groupName = "greenhouse" },
  HoLocation{ hint = "effects/search_hint", found = "effects/search_found", miss = "effects/search_miss",
    celebration = "effects/celebration", _maxSceneScale = 2.2 },
  MusicInTurn{ pieces = { "evening", "garden" }, ambience = "rain" },
  SceneItemsCollection{}, PolygonsCache{}, PolygonsController{}, ScenesManagerHelperEnd{},
  place(1152, 1712, 192, 88),
  box{ "interface", Canvas{}, Group{}, fill = 0,
    press{ "btnBack", OffTheEdge{}, EscKeyHandler{ button = "." }, sprite = "nav", icon = "icons:garden",
      inset = 7, w = 84, h = 76, left = 18, top = 18 },
    picture{ "found", OffTheEdge{}, sprite = "track_big", w = 420, h = 36, top = 38,
      picture{ "foundFill", sprite = "fill_gold", left = 4, top = 4, bottom = 4, w = 120 },
      text{ "foundText", on = "lawn", size = 23, y = 1, sample = "7/24" },
      picture{ sprite = "icons:gift", size = 62, right = -24 } },
    press{ "btnHint", OffTheEdge{}, sprite = "nav", icon = "icons:bulb", inset = 7, w = 84, h = 76, right = 18,
      top = 18, badge{ "hints", label = "hintsText", top = -11, right = -11, sample = "3" } },
    search_panel({
      { "greenhouse:glove", "Glove" }, { "greenhouse:butterfly_1", "Butterflies", count = "2" },
      { "greenhouse:bell", "Bell" }, { "greenhouse:teddy", "Teddy", found = true },
      { "greenhouse:scissors", "Scissors" }, { "greenhouse:honey_pot", "Honey Pot" },
    }, { "greenhouse_quest_items:key", "greenhouse_quest_items:watering_can" }),
    box{ "closeupFrame", FullScreenCloseupHandler{ blockerCollider = "." }, fill = 0 },
    row{ "sign", sprite = "popup", on = "pill", pad = { 30, 16, 30, 20 }, top = 118, hidden = true,
      text{ "signText", size = 32, sample = "All found. The sun is back." } } },
}
