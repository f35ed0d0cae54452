-- The plant, by level: in a pot, in bloom, and as a small tree full of flowers.
local words = require "pictures/items/words"

local whole = emoji("1fab4", 48, 48, 96)
local leafy = at(-48, -55, cut("M0 0H96V54H0Z", whole))                -- with its foot at (0, 0)
local pot = at(-48, -90, cut("M20 60H76V92H20Z", whole))               -- with its foot at (0, 0)
local crown = at(-48, -73, cut("M0 0H96V73H0Z", emoji("1f333", 48, 48, 96)))
local pink, red = "1f338", "1f33a"

local function blossoms(list)
  return each(list, function(flower) return emoji(flower[1], flower[2], flower[3], flower[4]) end)
end

return {
  whole,
  at(45, 62, leafy, 0.86, -34) .. at(51, 62, leafy, 0.86, 34) .. at(48, 62, leafy, 1.02) ..
    at(48, 90, words.dyed(words.blue, 0.35, 0.85, pot), 1.04) ..
    blossoms{ { pink, 24, 33, 30 }, { pink, 72, 34, 30 }, { pink, 48, 19, 33 }, { pink, 48, 47, 24 } },
  at(42, 66, leafy, 0.8, -60) .. at(54, 66, leafy, 0.8, 60) ..
    at(48, 65, words.dyed("#1F6B4A #3FA04E #7FCB58 #C3EC7C", 0.3, 0.62, crown), { 1.16, 0.82 }) ..
    at(48, 91, words.dyed(words.gold, 0.3, 0.9, pot), { 1.24, 1 }) ..
    blossoms{ { pink, 30, 21, 25 }, { red, 50, 16, 28 }, { pink, 69, 24, 25 }, { red, 21, 43, 29 },
      { pink, 40, 38, 25 }, { red, 60, 43, 28 }, { pink, 78, 47, 26 }, { pink, 36, 58, 22 }, { red, 75, 64, 18 } },
}
