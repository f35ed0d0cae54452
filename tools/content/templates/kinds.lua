-- Types of widget parameters. In kit files, a plain default value (a number, true, a text) implies its type; others use
-- these functions: `sprite = a.picture "card"`, `color = a.choice{ "green", "blue" }` (the first is the default).
local kinds = {}

local function kind(name)
  return function(default) return { is = name, default = default or false } end
end
kinds.any = kind "any"
kinds.number = kind "number"
kinds.color = kind "color"
kinds.picture = kind "picture"
kinds.words = kind "words"
kinds.margins = kind "margins"
kinds.pair = kind "pair"
kinds.string = kind "string"
kinds.range = kind "range"
kinds.keys = kind "keys"
kinds.list = kind "list"

function kinds.choice(values, default) return { is = "choice", values = values, default = default or values[1] } end

function kinds.of(default)
  if type(default) == "table" and default.is then return default end
  return { is = type(default), default = default }
end

return kinds
