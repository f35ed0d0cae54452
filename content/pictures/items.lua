-- What lies on the board. The game asks for group, chain and level: "items:flowers_3".
-- A chain is written as the code points of its pictures, from the first level on.
group{ "items", single = true, quality = 90 }

local function chain(name, codes)
  local level = 0
  for code in codes:gmatch "%S+" do
    level = level + 1
    mark{ name .. "_" .. level, 96, 96, emoji(code, 48, 48, 96) }
  end
end
chain("flowers", "1f331 1f33f 1f340 1f33c 1f337 1f339 1fabb 1f33b 1fab7 1f490")
chain("birds", "1f95a 1f423 1f424 1f414 1f986 1f9a2 1f9a9 1f99c 1f99a")
chain("fruit", "1fad0 1f352 1f353 1f34b 1f34e 1f351 1f347 1f34d 1f349")
chain("sea", "1f41a 1f9aa 1f980 1f420 1f419 1f422 1f9ad 1f42c 1f433")
chain("boats", "1f6df 1f6f6 26f5 1f6a4 1f6e5-fe0f 26f4-fe0f 1f6f3-fe0f")
chain("sweets", "1f36a 1f369 1f9c7 1f9c1 1f370 1f967 1f368 1f382")
chain("homes", "1faa8 1fab5 1f9f1 26fa 1f6d6 1f3e0 1f3e1 1f3f0")

-- Emitters, in the same order. The better one has a star.
local function emitter(name, code)
  local picture = emoji(code, 48, 48, 96)
  mark{ name .. "_1", 96, 96, picture }
  mark{ name .. "_2", 96, 96, picture .. emoji("2b50", 18, 81, 32) }
end
emitter("plant", "1fab4")
emitter("nest", "1faba")
emitter("tree", "1f333")
emitter("bucket", "1faa3")
emitter("anchor", "2693")
emitter("teapot", "1fad6")
emitter("toolbox", "1f9f0")
chain("fountain", "26f2")
chain("basket", "1f9fa")

-- Currencies: one, two, three, five and nine pieces. Each piece is { x, y, size }, the farthest first.
local heaps = {
  { { 48, 48, 84 } },
  { { 33, 40, 58 }, { 61, 56, 60 } },
  { { 48, 29, 50 }, { 28, 60, 52 }, { 67, 61, 54 } },
  { { 30, 30, 42 }, { 66, 30, 42 }, { 48, 44, 44 }, { 27, 64, 46 }, { 68, 65, 46 } },
  { { 48, 18, 33 }, { 26, 28, 34 }, { 70, 28, 34 }, { 48, 38, 36 }, { 17, 50, 36 }, { 79, 50, 36 }, { 34, 62, 38 },
    { 62, 62, 38 }, { 48, 77, 38 } },
}
for name, code in sorted{ energy = "26a1", diamonds = "1f48e", gold = "1fa99" } do
  for level, pieces in ipairs(heaps) do
    local drawn = ""
    for _, piece in ipairs(pieces) do drawn = drawn .. emoji(code, piece[1], piece[2], piece[3]) end
    mark{ name .. "_" .. level, 96, 96, drawn }
  end
end

-- Boosters
chain("scissors", "2702-fe0f")
chain("wand", "1fa84")
chain("hourglass", "23f3")
chain("bomb", "1f4a3")
