-- The sample board, parsed from nine lines: "." is an empty cell, X a closed one, L15 closed up to level 15, otherwise
-- an item key; the prefix w puts it in a web, o in a bubble, @ makes it a ready emitter.
local item, emitter = include "parts/item", include "parts/emitter"

local lines = [[
X    X    wac1 aa3  wac5 X    X
X    wab4 aa2  aa2  af3  wag4 X
waf5 aa5  @ea1 aa6  ad1  ad1  wae3
ab2  .    aa1  aa1  ac3  @ec1 ac2
ab3  @eb1 ab1  bA1  ac2  ac4  af1
ad3  ad1  ad5  @ed1 af2  @ef1 .
wab6 ae2  cG1  ae1  cD1  af4  waa8
X    wac7 ag1  oad6 ag2  waf6 X
L15  X    wag6 bB1  wad8 X    L18]]

local chains = { aa = "flowers", ab = "birds", ac = "fruit", ad = "sea", ae = "boats", af = "sweets", ag = "homes",
  ea = "plant", eb = "nest",
  ec = "tree", ed = "bucket", ee = "anchor", ef = "teapot", eg = "toolbox", cE = "energy", cD = "diamonds",
  cG = "gold", bA = "parcel", bB = "gift" }

local function sprite(key) return "items:" .. chains[key:sub(1, 2)] .. "_" .. key:sub(3) end

local function cell(key)
  if key == "." then return box{} end
  if key == "X" then return picture{ sprite = "closed" } end
  if key:find "^L" then return picture{ sprite = "blocker_icons:blocker_" .. key:sub(2) } end
  local kind, rest = key:match "^([wo@])(.*)"
  if kind == "w" then return item{ "item", sprite = sprite(rest), picture{ sprite = "web" } } end
  if kind == "o" then return box{ picture{ sprite = sprite(rest), size = 66 }, picture{ sprite = "bubble" } } end
  if kind == "@" then return emitter("item", sprite(rest)) end
  return item{ "item", sprite = sprite(key) }
end

local cells = {}
for key in lines:gmatch "%S+" do cells[#cells + 1] = cell(key) end
return { cells = cells, sprite = sprite }
