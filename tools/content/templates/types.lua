-- The list of C++ types: finds classes by short or full name, and converts values of templates to the JSON that C++
-- reads. Also checks the parameters of widgets.
local errors = require "errors"

local types = {
  byName = {},
  byShortName = {},
  findReference = nil,  -- function(name, class) that returns the path of an object; set by wire.lua for each component
}

local function add(type)
  types.byName[type.name] = type
  local short = type.name:match("[^.]+$")
  types.byShortName[short] = types.byShortName[short] or {}
  table.insert(types.byShortName[short], type)
  if not type.fields then return end
  type.byField = {}
  for _, field in ipairs(type.fields) do type.byField[field.name] = field end
end

function types.load(list)
  for _, type in ipairs(list) do add(type) end
end

function types.isA(type, wanted)
  if type.name == wanted then return true end
  for _, base in ipairs(type.bases or {}) do
    if types.byName[base] and types.isA(types.byName[base], wanted) then return true end
  end
  return false
end

local function componentNames()
  local names = {}
  for short, list in pairs(types.byShortName) do
    if list[1].component then names[short] = true end
  end
  return names
end

-- Returns the class with this name. Reports an error and returns nil if there is none, or more than one.
function types.component(name, place)
  local type = types.byName[name]
  if not type then
    local list = types.byShortName[name] or {}
    if #list > 1 then
      local all = {}
      for _, one in ipairs(list) do all[#all + 1] = ('component "%s"{ ... }'):format(one.name) end
      table.sort(all)
      errors.add(place, "there are %d classes called %s: write %s", #list, name, table.concat(all, " or "))
      return nil
    end
    type = list[1]
  end
  if type and type.component then return type end
  errors.add(place, 'the program has no component "%s"%s', name, errors.nearest(name, componentNames()))
  return nil
end

-- Stands for an empty list, which would otherwise be written as {}.
types.emptyList = {}

function types.color(text)
  local r, g, b, a = tostring(text):match("^#(%x%x)(%x%x)(%x%x)(%x?%x?)$")
  if not r then return nil end
  local function part(digits) return math.floor(tonumber(digits, 16) / 255 * 10000 + 0.5) / 10000 end
  return { r = part(r), g = part(g), b = part(b), a = a == "" and 1 or part(a) }
end

local write  -- by kind: function that returns the value for the JSON, or nil and what was expected

local function valueOf(field, value)
  local writer = write[field.kind]
  if not writer then return nil, "a value that templates can't set" end
  return writer(value, field)
end
types.valueOf = valueOf

local function plain(wanted, words)
  return function(value)
    if type(value) == wanted then return value end
    return nil, words
  end
end

-- A small value or a record: by field name, or as a list in the order of the fields.
local function record(value, field)
  if field.type == "System.Json" then return value end
  if type(value) == "string" and field.type == "Game.Color" then
    local color = types.color(value)
    if color then return color end
    return nil, 'a colour like "#6B3E26"'
  end
  local class = types.byName[field.type]
  if type(value) ~= "table" or not class or not class.byField then
    return nil, "a table with the fields of " .. field.type
  end
  local made = {}
  for key, part in pairs(value) do
    local member = class.byField[key] or class.fields[key]
    if not member then return nil, ('a table with the fields of %s, not "%s"'):format(field.type, key) end
    local written, wanted = valueOf(member, part)
    if written == nil then return nil, member.name .. " as " .. wanted end
    made[field.kind == "value" and member.json or member.name] = written
  end
  return made
end

write = {
  bool = plain("boolean", "true or false"),
  number = plain("number", "a number"),
  text = plain("string", "a string"),
  integer = function(value)
    if math.tointeger(value) then return math.tointeger(value) end
    return nil, "a whole number"
  end,
  enumeration = function(value, field)
    local values = types.byName[field.type].values
    if values[value] then return values[value] end
    local capital = type(value) == "string" and value:gsub("^%l", string.upper)
    if values[capital] then return values[capital] end
    if type(value) == "number" then return math.tointeger(value) end
    return nil, "a value of " .. field.type .. errors.nearest(value, values)
  end,
  value = record,
  record = record,
  optional = function(value, field) return valueOf(field.element, value) end,
  list = function(value, field)
    if type(value) ~= "table" then return nil, "a list" end
    if #value == 0 then return types.emptyList end
    local made = {}
    for i, part in ipairs(value) do
      local written, wanted = valueOf(field.element, part)
      if written == nil then return nil, ("a list with %s at %d"):format(wanted, i) end
      made[i] = written
    end
    return made
  end,
  map = function(value, field)
    if type(value) ~= "table" then return nil, "a table" end
    local made = {}
    for key, part in pairs(value) do
      local written, wanted = valueOf(field.element, part)
      local name = valueOf(field.key, key)
      if written == nil or name == nil then return nil, "a table with " .. (wanted or "other keys") end
      made[tostring(name)] = written
    end
    return made
  end,
  any = function(value) return value end,
  reference = function(value, field)
    if type(value) == "string" then return types.findReference(value, field.type) end
    return nil, "the name of an object"
  end,
}
write.set = write.list

-- --- Parameters of widgets

local function isNumber(value) return type(value) == "number" end

local check = {
  any = function() return true end,
  number = isNumber,
  boolean = function(value) return type(value) == "boolean" end,
  string = function(value) return type(value) == "string" end,
  color = function(value) return types.color(value) ~= nil end,
  picture = function(value, kind) return type(value) == "string" end,
  ground = function(value) return type(value) == "string" end,
  words = function(value) return type(value) == "string" or type(value) == "number" end,
  share = function(value) return type(value) == "number" or type(value) == "boolean" end,
  pair = function(value) return type(value) == "table" and isNumber(value[1]) and isNumber(value[2])
    and #value == 2 end,
  choice = function(value, kind)
    for _, known in ipairs(kind.values) do
      if known == value then return true end
    end
    return false
  end,
}
check["pair or number"] = function(value) return isNumber(value) or check.pair(value) end
check.fill = function(value)
  return value == true or isNumber(value) or type(value) == "table" and #value == 4 and isNumber(value[1])
end
check.margins = check.fill
check.range = check["pair or number"]
check.keys = function(value) return type(value) == "table" and type(value[1]) == "table" end
check.list = function(value) return type(value) == "table" and #value > 0 end

local expected = {
  number = "takes a number",
  boolean = "takes true or false",
  string = "takes a string",
  color = 'takes a colour like "#6B3E26"',
  picture = 'takes a picture, "group:name" or a drawn frame',
  ground = "takes the name of a ground",
  words = 'takes a text key like "@BTN_YES"',
  share = "takes true or a number, its share of the remaining space",
  pair = "takes two numbers",
  ["pair or number"] = "takes one number or two",
  fill = "takes a distance or four: left, top, right, bottom",
  margins = "takes a number or four: left, top, right, bottom",
  range = "takes a number, or two: the minimum and the maximum",
  keys = "takes keys: { { 0, 1 }, { 1, 0 } }",
  list = "takes a list",
}

-- Returns what is wrong with the value of a parameter, or nil. `false` always means "none".
function types.wrongParameter(kind, value)
  if value == false or check[kind.is](value, kind) then return nil end
  if kind.is == "choice" then
    return ('must be one of %s, not "%s"%s'):format(table.concat(kind.values, ", "), tostring(value),
      errors.nearest(value, kind.values))
  end
  return expected[kind.is]
end

return types
