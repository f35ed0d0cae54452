-- Classes that templates use before the program has them: content/templates/planned.lua lists them with their fields.
-- As soon as the program has a component of that name, the program's is meant. One that is called like another class of
-- the program says `alike = true`; templates and fields write its full name.
local notes = require "notes"
local types = require "types"

local planned = {}

local values = { text = true, number = true, bool = true }

-- "Image[] places?": a kind or class, perhaps a list of them, the field's name, and whether it may stay empty. Kinds are
-- text, number and bool.
local function fieldOf(words, place, owner)
  local kind, many, name, optional = words:match("^%s*([%w.]+)(%[?%]?)%s+([%w_]+)(%??)%s*$")
  if not kind then
    notes.add(place, '%s: "%s" is no field', owner, words)
    return nil
  end
  local value = values[kind] and { kind = kind } or { kind = "reference", type = kind }
  local field = many == "[]" and { kind = "list", element = value } or value
  field.name, field.optional = name, optional == "?"
  return field
end

-- Fields name classes by their short names, also those that stand further below.
local function findClass(field, place, owner)
  local value = field.element or field
  if value.kind ~= "reference" or types.byName[value.type] then return end
  local known = types.byShortName[value.type]
  if known then
    value.type = known[1].name
  else
    notes.add(place, '%s.%s: there is no class "%s"', owner, field.name, value.type)
  end
end

function planned.load(list, place)
  local added = {}
  for _, class in ipairs(list) do
    local name, base = class[1], types.byName[class.base]
    local others = types.byShortName[name:match("[^.]+$")]
    if not others or class.alike and not types.byName[name] then
      local type = { name = name, bases = { class.base }, component = true, planned = true, fields = {} }
      for _, field in ipairs(base and base.fields or {}) do table.insert(type.fields, field) end
      for words in (class[2] or ""):gmatch("[^,]+") do table.insert(type.fields, fieldOf(words, place, name)) end
      types.add(type)
      if others then table.remove(others) end
      added[#added + 1] = type
    end
  end
  for _, type in ipairs(added) do
    for _, field in ipairs(type.fields) do findClass(field, place, type.name) end
  end
end

return planned
