-- A place in which things are hidden: the greenhouse in the rain.
local places, things = include "parts/places/greenhouse", include "parts/places/greenhouse_things"
local hidden, search_panel = include "parts/hidden_thing", include "parts/search_panel"
local hint = include "parts/search_hint"

-- From the back to the front. The rainbow waits until all is found, the fresh rose until the dry one got water.
local later = { rainbow = true, rose_new = true }
local layers = { "view", "rainbow", "rain", "room", "rose_dry", "rose_new", "stand", "bench_top", "bench_shelf",
  "floor_left", "floor_right", "light", "near_left", "near_right" }
local groups = { search = "greenhouse", quest = "greenhouse_quest_items" }

-- What lies on a large picture.
local function on(name)
  return each({ "search", "quest" }, function(list)
    return each(things[list], function(thing)
      return thing.over == name and hidden(groups[list], thing, thing[4], later[name])
    end)
  end)
end

local function layer(name)
  local x, y, w, h = table.unpack(places[name])
  return { picture{ name, sprite = "greenhouse:" .. name, left = x, top = y, w = w, h = h, tile = name == "rain",
    hidden = later[name] }, on(name) }
end

return box{ "greenhouse", Canvas{}, fill = 0,
  box{ "location", w = 768, h = 1536, each(layers, layer),
    box{ "hint", left = 6, top = 928, size = 160, sample = hint() } },
  press{ "btnBack", sprite = "nav", icon = "icons:garden", inset = 7, w = 84, h = 76, left = 18, top = 18 },
  progress{ "found", w = 420, top = 38, value = 7 / 24, color = "gold", goal = "icons:gift", sample = "7/24" },
  press{ "btnHint", sprite = "nav", icon = "icons:bulb", inset = 7, w = 84, h = 76, right = 18, top = 18,
    badge{ "hints", top = -11, right = -11, sample = "3" } },
  search_panel({
    { "greenhouse:glove", "Glove" }, { "greenhouse:butterfly_1", "Butterflies", count = "2" },
    { "greenhouse:bell", "Bell" }, { "greenhouse:teddy", "Teddy", found = true },
    { "greenhouse:scissors", "Scissors" }, { "greenhouse:honey_pot", "Honey Pot" },
  }, { "greenhouse_quest_items:key", "greenhouse_quest_items:watering_can" }),
}
