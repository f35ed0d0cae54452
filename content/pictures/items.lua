-- The items of the merge board. The game looks them up by group, chain and level: "items:flowers_3". A chain is a list
-- of its levels: code points of emoji, and names of drawings in items/.
group{ "items", single = true, quality = 90 }

local own = {}
for _, file in ipairs{ "birds", "boats", "homes" } do
  for name, drawn in sorted(require("pictures/items/" .. file)) do own[name] = drawn end
end

local function chain(name, codes)
  local level = 0
  for code in codes:gmatch "%S+" do
    level = level + 1
    mark{ name .. "_" .. level, 96, 96, own[code] or emoji(code, 48, 48, 96) }
  end
end
chain("flowers", "1f331 1f33f 1f340 1f33c 1f337 1f339 1fabb 1f33b 1fab7 1f490")
chain("birds", "1f95a 1f423 1f424 hen 1f986 1f9a2 1f9a9 1f99c 1f99a")
chain("fruit", "1fad0 1f352 1f353 1f34b 1f34e 1f351 1f347 1f34d 1f349")
chain("sea", "1f41a 1f9aa 1f980 1f420 1f419 1f422 1f9ad 1f42c 1f433")
chain("boats", "1f6df canoe sailboat speedboat motorboat ferry cruise_ship")
chain("sweets", "1f36a 1f369 1f9c7 1f9c1 1f370 1f967 1f368 1f382")
chain("homes", "1faa8 1fab5 bricks 26fa 1f6d6 1f3e0 garden_house 1f3f0")

-- Emitters, in the same order, and currencies. They grow with each merge.
local function grown(name, levels)
  for level, drawn in ipairs(levels) do mark{ name .. "_" .. level, 96, 96, drawn } end
end
for _, name in ipairs{ "plant", "nest", "tree", "bucket", "anchor", "teapot", "toolbox" } do
  grown(name, require("pictures/items/" .. name))
end
for name, levels in sorted(require "pictures/items/money") do grown(name, levels) end
chain("fountain", "26f2")
chain("basket", "1f9fa")

-- Boosters
chain("scissors", "2702-fe0f")
chain("wand", "1fa84")
chain("hourglass", "23f3")
chain("bomb", "1f4a3")
