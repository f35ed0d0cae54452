-- The hidden-object scene: the greenhouse in the rain. The positions are in templates/parts/.
local view = require "pictures/greenhouse/view"
local room = require "pictures/greenhouse/room"
local before = require "pictures/greenhouse/before"
local things = require "pictures/greenhouse/things"
local drawer = require "pictures/greenhouse/drawer"

local places = require "templates/parts/places/greenhouse"
local hidden = require "templates/parts/places/greenhouse_things"

-- A large picture. `scale` is in pixels per unit.
local function piece(name, scale, draw)
  local x, y, w, h = table.unpack(places[name])
  begin()
  mark{ name, w = w, h = h, scale = scale, at(-x, -y, draw()) }
end

-- Most hidden objects are emoji, a few are drawn in things.lua. A rotated one is scaled down, so that its rectangle
-- doesn't clip it.
local function thing(one)
  local name, code, size = table.unpack(one, 1, 3)
  local w, h = size, size
  if type(size) == "table" then w, h = table.unpack(size) end
  begin()
  local drawn = code and emoji(code, 0, 0, one.turn and size * 0.8 or size, { turn = one.turn }) or things[name]()
  mark{ name, w = w, h = h, scale = 2, at(w / 2, h / 2, drawn) }
end

group{ "greenhouse", quality = 90 }
piece("view", 0.5, view.draw)
piece("rainbow", 0.3, view.rainbow)
begin()
mark{ "rain", w = view.rainSize, h = view.rainSize, scale = 1, tile = true, view.rain() }
piece("room", 1.4, room)
piece("rose_dry", 1.5, function() return before.rose "1f940" end)
piece("rose_new", 1.5, function() return before.rose "1f339" end)
piece("stand", 1.5, before.stand)
piece("bench_top", 1.5, before.benchTop)
piece("bench_shelf", 1.5, before.benchShelf)
piece("floor_left", 1.5, before.floorLeft)
piece("floor_right", 1.5, before.floorRight)
piece("light", 0.15, before.light)
piece("near_left", 0.5, before.nearLeft)
piece("near_right", 0.5, before.nearRight)
begin()
mark{ "shadow", w = 64, h = 20, scale = 1, spot(32, 10, 32, 10, "#4A2412", 0.6, 0.2) }
for _, one in ipairs(hidden.search) do thing(one) end

group{ "greenhouse_quest_items", quality = 90 }
for _, one in ipairs(hidden.quest) do thing(one) end

group{ "greenhouse_drawer", quality = 90 }
begin()
mark{ "drawer", w = 640, h = 470, scale = 1.2, drawer() }
for _, one in ipairs(hidden.drawer) do thing(one) end

-- The button in the settings that leads there: the workbench and its surroundings
group{ "settings_win", quality = 90 }
begin()
local w, h, scale = 476, 150, 476 / 768
local frame = trace("M20 0H456A20 20 0 0 1 476 20V130A20 20 0 0 1 456 150H20A20 20 0 0 1 0 130V20A20 20 0 0 1 20 0Z")
mark{ "greenhouse", w = w, h = h, scale = 2, cut(frame, at(0, -680 * scale,
  view.draw() .. room() .. before.stand() .. before.benchTop() .. before.rose "1f339", scale)) ..
  edge(0, 0, w, h, 20, "#E3BF8A", 4) }
