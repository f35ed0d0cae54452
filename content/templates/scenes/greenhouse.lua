-- A hidden-object scene: the greenhouse in the rain. Its script is content/scripts/scenes/greenhouse.lua.
local places, things = include "parts/places/greenhouse", include "parts/places/greenhouse_things"
local hidden, search_panel = include "parts/hidden_thing", include "parts/search_panel"

-- The layers from back to front. The script shows and hides those in `changes`.
local changes = { rainbow = true, rain = true, rose_dry = true, rose_new = true }
local layers = { "view", "rainbow", "rain", "room", "rose_dry", "rose_new", "stand", "bench_top", "bench_shelf",
  "floor_left", "floor_right", "light", "near_left", "near_right" }
-- Parallax: the view behind the panes moves less than the room, and what is close to the viewer more.
local depths = { view = 0.07, rainbow = 0.07, near_left = -0.1, near_right = -0.1 }
local groups = { search = "greenhouse", quest = "greenhouse_quest_items" }

-- Returns the hidden objects that lie on a large picture.
local function on(name)
  return each({ "search", "quest" }, function(list)
    return each(things[list], function(thing)
      return each(#thing - 3, function(i)
        return (thing[3 + i].over or thing.over) == name and hidden(groups[list], thing, i)
      end)
    end)
  end)
end

-- Ripples in the puddle, one after the other.
local function ripples()
  local moves, seconds = { "start", seconds = 2.4, loop = true }, 1.1
  local rings = each({ { 328, 1206, 96 }, { 424, 1222, 76 }, { 372, 1198, 64 } }, function(one, i)
    local from = (i - 1) * 0.6
    moves["ripple" .. i] = { scale = { { from, 0.1 }, { from + seconds, 1, "outQuad" } },
      alpha = { { from, 0 }, { from + 0.05, 0.9 }, { from + seconds, 0 } } }
    return picture{ "ripple" .. i, sprite = "ring", left = one[1] - one[3] / 2, top = one[2] - one[3] / 2, size = one[3],
      scale = { 1, 0.3 } }
  end)
  return box{ "ripples", SceneItemRect{}, fill = 0, skeleton{ "drops", fill = 0, rings, clip(moves) } }
end

-- The lights of the two strings and of the lantern. They twinkle, and are visible in the dark, too.
local function lamps()
  local moves, lights = { "start", seconds = 4, loop = true }, { { 432, 822, 230 } }
  for _, string in ipairs{ { -60, 256, 384, 116 }, { 384, 116, 828, 256 } } do
    local x1, y1, x2, y2 = table.unpack(string)
    for i = 1, 9 do
      local t = (i - 0.5) / 9
      lights[#lights + 1] = { x1 + (x2 - x1) * t, y1 + (y2 - y1) * t + 200 * t * (1 - t) + 16, 54 }
    end
  end
  return skeleton{ "lamps", w = 768, h = 1536, left = 192, top = 88, each(lights, function(one, i)
    local dark = 0.1 + i * 7 % 19 / 19 * 2.8
    moves["lamp" .. i] = { alpha = { { 0, 1 }, { dark, 1 }, { dark + 0.5, 0.6, "inOutSine" }, { dark + 1, 1, "inOutSine" } } }
    return picture{ "lamp" .. i, sprite = "glow", tint = i == 1 and "#FFC45A40" or "#FFC85AA0", size = one[3],
      left = one[1] - one[3] / 2, top = one[2] - one[3] / 2,
      picture{ sprite = "glow", tint = i == 1 and "#FFE9A870" or "#FFF6D8", size = i == 1 and 70 or 20 } }
  end), clip(moves) }
end

local function layer(name)
  local x, y, w, h = table.unpack(places[name])
  local shown = picture{ name, sprite = "greenhouse:" .. name, left = x, top = y, w = w, h = h, tile = name == "rain",
    scale = (depths[name] or 0) > 0 and 1.08 or nil, changes[name] and SceneItemSprite{},
    depths[name] and Parallax{ share = depths[name] } }
  -- Moves down by one tile and slightly sideways, in a loop.
  if name == "rain" then
    shown = skeleton{ "falling", fill = 0, shown,
      clip{ "start", seconds = 0.9, loop = true, rain = { y = { { 0, 0 }, { 0.9, -256 } } } } }
  end
  return { shown, name == "room" and ripples(), on(name) }
end

-- The target of a tool. Objects in front of it take precedence.
local function target(name)
  local x, y, w, h = table.unpack(things.targets[name])
  return box{ name, SceneItemRect{}, left = x, top = y, w = w, h = h,
    Polygon{ polyPaths = { { { -w / 2, -h / 2 }, { w / 2, -h / 2 }, { w / 2, h / 2 }, { -w / 2, h / 2 } } },
      Area = w * h } }
end

-- The scene, which the player pans and zooms. Coordinates are relative to the corner of its central part.
local function place(w, h, left, top)
  return box{ "background", Canvas{ inScene = true }, w = w, h = h, x = w / 2, y = h / 2,
    box{ "location", w = 768, h = 1536, left = left, top = top,
      each({ "drawer", "rose" }, target), each(layers, layer) },
    picture{ "darkness", SceneItemSprite{}, FlashlightEffect{ radius = 210 }, sprite = "white", tint = "#0B1734E8",
      fill = 0, lamps() },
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
    row{ "sign", sprite = "popup", on = "pill", pad = { 30, 16, 30, 20 }, top = 118, hidden = true,
      text{ "signText", size = 32, sample = "All found. The sun is back." } } },
}
