-- The toolbox, by level: closed, full of tools, and a workshop on wheels.
local words = require "pictures/items/words"

local whole = emoji("1f9f0", 48, 48, 96)
local body = cut("M0 51H96V96H0Z", whole)
local function tools(list)
  return each(list, function(tool) return emoji(tool[1], tool[2], tool[3], tool[4], { turn = tool[5] }) end)
end

local function drawer(y)
  return words.block(13, y, 70, 14, 3, "#7FD4FA #3C9FE8 #2268BC", 3) ..
    words.block(37, y + 4, 22, 4.4, 2, words.brass, 1.5)
end

return {
  whole,
  tools{ { "1fa9a", 70, 33, 48, -72 }, { "1f527", 47, 29, 46, -45 }, { "1f528", 26, 30, 46, 14 } } .. body,
  tools{ { "1fa9c", 73, 25, 40, 10 }, { "1f4d0", 24, 30, 36, -8 }, { "1f528", 42, 24, 44, 20 },
    { "1fa9b", 60, 26, 38, 160 } } ..
    disc(26, 84, 7.5, "#3B2B4F #211630") .. disc(70, 84, 7.5, "#3B2B4F #211630") .. disc(26, 84, 3, "#D9CFE8") ..
    disc(70, 84, 3, "#D9CFE8") ..
    words.block(8, 42, 80, 41, 5, "#5CBDF5 #2B7FD6 #1B4F9C", 5) ..
    drawer(49) .. drawer(66) ..
    words.block(5, 38, 86, 8, 4, words.brass, 2.5),
}
