-- Runs the source files. Calls in them only create descriptions: button{ "btnOk", w = 200, ... } becomes
--     { widget = "button", name = "btnOk", set = { w = 200 }, inside = { ... }, file = ..., line = ... }
-- and EscKeyHandler{ button = "." } becomes { component = "EscKeyHandler", set = { button = "." }, file = ... }.
-- Inner calls run before outer ones, so their parents aren't known here. grow.lua evaluates the descriptions.
local errors = require "errors"
local types = require "types"
local kept = require "kept"

local source = {
  widgets = {},    -- by name: { set = { parameter = kind }, make = function }, filled by kit files
  described = {},  -- all descriptions, to find those that were never placed
}

local Description = {}
function source.isDescription(value) return getmetatable(value) == Description end

-- Whether a file defines widgets: kit.lua, kit_events.lua and so on
function source.isKit(file) return file:find("^kit[%w_]*%.lua$") ~= nil end

-- A picture name without a group means the group "kit".
function source.fullName(picture) return picture:find(":", 1, true) and picture or "kit:" .. picture end

-- Position and size: parameters of every widget. kit.lua defines the others.
local number, flag = { is = "number" }, { is = "boolean" }
source.common = {
  left = number, right = number, top = number, bottom = number, fill = { is = "fill" }, x = number, y = number,
  w = number, h = number, wide = { is = "share" }, tall = { is = "share" }, free = flag, hidden = flag,
  size = { is = "pair or number" }, on = { is = "ground" }, pivot = { is = "pair" }, turn = number,
  scale = { is = "pair or number" }, sample = { is = "any" }, public = flag,
}

-- The lines of the sources by file, to find the line that contains a word, starting at the first line of a call.
local texts = {}
function source.placeOf(place, word)
  local lines = texts[place.file] or {}
  for line = place.line, #lines do
    if lines[line]:find("%f[%w_]" .. word .. "%s*=%f[^=]") then return { file = place.file, line = line } end
  end
  return place
end

-- The texts of a file are in a group with the same name.
local function groupOf(file) return file:match("([^/]+)%.lua$") end

local function whole(key) return math.type(key) == "integer" end

-- Collects children and components in order, flattens lists, and skips nil and false.
local function collect(list, into, place)
  local keys = {}
  for key in pairs(list) do
    if whole(key) then keys[#keys + 1] = key end
  end
  table.sort(keys)
  for _, key in ipairs(keys) do
    local value = list[key]
    if source.isDescription(value) then
      into[#into + 1] = value
    elseif type(value) == "table" then
      collect(value, into, place)
    elseif type(value) == "string" then
      errors.add(place, 'unexpected "%s" among the children: a name must come first, and words need text{ ... }', value)
    elseif value then
      errors.add(place, "unexpected %s among the children", type(value))
    end
  end
  return into
end
source.collect = collect

local function parameterNames(kinds)
  local all = {}
  for name in pairs(kinds) do all[name] = true end
  for name in pairs(source.common) do all[name] = true end
  return all
end

local function setParameter(made, key, value, kinds)
  local kind = kinds[key] or source.common[key] or kinds["*"]
  local wrong = kind and types.wrongParameter(kind, value)
  if not kind then
    errors.add(source.placeOf(made, key), '%s has no parameter "%s"%s', made.widget, key,
      errors.nearest(key, parameterNames(kinds)))
  elseif wrong then
    errors.add(source.placeOf(made, key), "%s: %s %s", made.widget, key, wrong)
  elseif kind == source.common.size then
    made.set.w = type(value) == "table" and value[1] or value
    made.set.h = type(value) == "table" and value[2] or value
  elseif kind.is == "words" and type(value) == "string" and value:find("^@[^:]+$") then
    made.set[key] = "@" .. groupOf(made.file) .. ":" .. value:sub(2)
  else
    made.set[key] = value
  end
end

-- Creates the description of a call. `kinds` are a widget's parameters; fields of components are checked by types.lua.
local function describe(what, name, place, given, kinds)
  local made = setmetatable({ [what] = name, set = {}, file = place.file, line = place.line,
    madeFor = kept.running() }, Description)
  if type(given) ~= "table" or source.isDescription(given) then
    errors.add(place, "%s takes one table: %s{ ... }", name, name)
    given = {}
  end
  local children = {}
  for key, value in pairs(given) do
    if key == 1 and type(value) == "string" then
      made.name = value
    elseif whole(key) then
      children[key] = value
    elseif type(key) ~= "string" then
      errors.add(place, "%s: the name of a parameter must be a string, not a %s", name, type(key))
    elseif kinds then
      setParameter(made, key, value, kinds)
    else
      made.set[key] = value
    end
  end
  made.inside = collect(children, {}, place)
  source.described[#source.described + 1] = made
  return made
end

-- Functions available in every file, besides widgets and components.
local library = { math = math, string = string, table = table, ipairs = ipairs, pairs = pairs, type = type, next = next,
  tostring = tostring, tonumber = tonumber, select = select, assert = assert, error = error }

-- each(4, function(i) ... end), each(list, function(value, i) ... end)
function library.each(what, make)
  local list = {}
  if type(what) == "number" then
    for i = 1, what do list[#list + 1] = make(i) or false end
  else
    for i, value in ipairs(what) do list[#list + 1] = make(value, i) or false end
  end
  return list
end

local run

local function environment(file, more)
  local own = {}
  local function component(name, line)
    return function(given) return describe("component", name, { file = file, line = line }, given) end
  end
  return setmetatable(own, {
    __index = function(_, name)
      if more and more[name] ~= nil then return more[name] end
      if library[name] then return library[name] end
      local place = { file = file, line = debug.getinfo(2, "l").currentline }
      if name == "component" then return function(full) return component(full, place.line) end end
      if name == "include" then return function(other) return run(other, place) end end
      if name == "template" then
        return function(made)
          if not source.isDescription(made) or not made.name then
            errors.add(place, "template( ... ) takes a widget with a name")
            return false
          end
          made.isTemplate = true
          return made
        end
      end
      if name:find("^%u") then return component(name, place.line) end
      local widget = source.widgets[name]
      if widget then return function(given) return describe("widget", name, place, given, widget.set) end end
      errors.add(place, 'there is no widget "%s"%s', name, errors.nearest(name, source.widgets))
      return function() return false end
    end,
    __newindex = function(_, name, value)
      errors.add({ file = file, line = debug.getinfo(2, "l").currentline },
        'write "local %s": global names are reserved for widgets', name)
      rawset(own, name, value)
    end,
  })
end

-- Returns the place and text of a runtime error in a source file, from its message.
local function failure(file, message)
  local where, line, text = tostring(message):match("^([^:]+):(%d+): (.*)")
  return { file = where or file, line = tonumber(line) }, text or tostring(message)
end

local included = {}

-- Runs a file and returns its result. Included files run only once. `more` are additional functions for the file.
function run(name, from, more)
  local file = name:find("%.lua$") and name or name .. ".lua"
  kept.useFile(file)
  local circle = from and kept.circle(file)
  if circle then errors.add(from, "circular include: %s", circle) end
  if included[file] ~= nil then return included[file] end
  local text = host.read(file)
  if not text then
    errors.add(from or { file = file }, 'there is no file "%s"%s', file, errors.nearest(file, host.files))
    return false
  end
  texts[file] = {}
  for line in (text .. "\n"):gmatch("(.-)\r?\n") do table.insert(texts[file], line) end
  included[file] = false
  local chunk, wrong = load(text, "=" .. file, "t", environment(file, more))
  if chunk then
    local fine, result = pcall(kept.during, file, chunk)
    if fine then
      included[file] = result == nil and false or result
      return included[file]
    end
    wrong = result
  end
  errors.add(failure(file, wrong))
  return false
end
source.run = run

return source
