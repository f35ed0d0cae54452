-- Expands widgets from the root down to simpler ones, as defined by kit.lua, until only objects are left:
--     { name, set = { position and size }, components, children, image, words, arrange, ground, isPrivate, file, line }
-- image, words and arrange describe what the object shows and how it lays out its children: kit.lua creates platform
-- components from them, and measure.lua uses them for measuring.
local errors = require "errors"
local source = require "source"
local types = require "types"
local clips = require "clips"

local grow = {
  platform = nil,  -- set by kit.lua: function that returns the platform components of an object
  grounds = {},    -- by name, from kit.lua
}

local function isFromKit(description) return source.isKit(description.file) end

-- Returns the argument for a widget's function: the given parameters, with defaults for the others.
local function parameters(description, widget, around)
  local given = { on = description.set.on or around.on, place = around.place, name = description.name }
  local children, components = {}, {}
  for _, one in ipairs(description.inside) do table.insert(one.component and components or children, one) end
  local isUsed = false
  local p = setmetatable({}, {
    __index = function(_, key)
      if key == "inside" then isUsed = true return children end
      local value, kind = description.set[key], widget.set[key]
      if value ~= nil and key ~= "on" then return value end
      if kind then return kind.default end
      return given[key]
    end,
  })
  return p, components, function() return isUsed and {} or children end
end

-- Applies the position and size given to the outer widget to the one from which it was made. An object that stretches
-- has no size of its own. Parameters of the outer widget are skipped: they have another meaning there.
local function takeOver(inner, outer, widget)
  local set = outer.set
  if set.fill or set.wide or (set.left and set.right) then inner.set.w = nil end
  if set.fill or set.tall or (set.top and set.bottom) then inner.set.h = nil end
  for key in pairs(source.common) do
    if set[key] ~= nil and not widget.set[key] and key ~= "on" and key ~= "sample" then inner.set[key] = set[key] end
  end
end

-- Returns the description with its sample instead of the content that the game will show there.
local function showSample(description, widget)
  local sample = description.set.sample
  if sample == nil then return description end
  local shown = { set = {}, inside = { table.unpack(description.inside) } }
  for key, value in pairs(description) do shown[key] = shown[key] or value end
  for key, value in pairs(description.set) do shown.set[key] = value end
  shown.set.hidden, shown.set.sample = nil, nil
  if type(sample) == "table" then
    source.collect({ sample }, shown.inside, description)
  elseif widget.sample and (sample ~= true or widget.set[widget.sample].is == "boolean") then
    shown.set[widget.sample] = sample
  elseif sample ~= true then
    shown.set.sample = sample
  end
  return shown
end

-- Resolves "@group:KEY" to the English text.
local function findText(made, words, isSample)
  words.text = tostring(words.text or "")
  words.shown = words.text
  local group, key = words.text:match("^@(.-):(.+)$")
  if group then
    words.group, words.key = group, key
    words.shown = host.texts[group .. ":" .. key]
    if not words.shown then
      errors.add(made, 'there is no text "%s" in the group "%s"%s', key, group,
        errors.nearest(group .. ":" .. key, host.texts))
      words.shown = key
    end
  elseif words.text:find("%a%a") and not isSample then
    errors.add(made, '"%s" can\'t be translated: add it to the texts beside the file and write "@KEY", or use "sample"',
      words.text)
  end
end

local function findPicture(made, image)
  if not image.sprite then return end
  image.sprite = source.fullName(image.sprite)
  if not host.pictures[image.sprite] then
    errors.add(made, 'there is no picture "%s"%s', image.sprite, errors.nearest(image.sprite, host.pictures))
  end
end

-- Reports edges and positions given to children of a row, column or grid, which would have no effect.
local function checkPlace(made)
  if not made.place or made.set.free then return end
  for _, key in ipairs{ "left", "right", "top", "bottom", "fill", "x", "y" } do
    if made.set[key] then
      errors.add(made, '%s: "%s" has no effect in a %s, which positions its children, unless free = true is set',
        made.name, key, made.place)
    end
  end
end

local object

local function replace(description, around)
  local widget = source.widgets[description.widget]
  if around.isSample then description = showSample(description, widget) end
  local p, components, rest = parameters(description, widget, around)
  local fine, made = xpcall(widget.make, function(message) return tostring(message) end, p)
  if not fine or not source.isDescription(made) then
    errors.add(description.origin or description, "%s: %s", description.widget,
      fine and "its function returned no widget" or made)
    return nil
  end
  made.name = description.name or made.name
  made.isNamed = description.isNamed or (description.name and not isFromKit(description))
  made.label = description.label or description.widget
  made.isPublic = description.isPublic or description.set.public or not isFromKit(description)
  made.origin = description.origin or (isFromKit(description) and around.origin or description)
  made.isTemplate = description.isTemplate
  if made.set.sample == nil then made.set.sample = description.set.sample end
  takeOver(made, description, widget)
  if made.set.on == nil then made.set.on = description.set.on end
  for _, one in ipairs(components) do table.insert(made.inside, one) end
  for _, one in ipairs(rest()) do table.insert(made.inside, one) end
  return made
end

function grow.widget(description, around)
  while description and description.widget ~= "object" do description = replace(description, around) end
  return description and object(description, around)
end

-- Returns the template's own component that replaces one from the kit: of the same class, or of a derived one.
local function replacementOf(description, own)
  local kits = types.byShortName[description.component] or {}
  for _, mine in ipairs(own) do
    local isSame = mine.type.name:match("[^.]+$") == description.component
    if isSame or #kits == 1 and types.isA(mine.type, kits[1].name) then return mine end
  end
end

-- A window's class counts as the template's own, even though the kit adds it.
local function isOwnClass(one, made)
  local class = (types.byShortName[one.component] or {})[1]
  return one.component == made.name or class and types.isA(class, "DeduzUrazod.WindowAbstract")
end

local function addComponents(made, descriptions)
  local own = {}
  for _, one in ipairs(descriptions) do
    local type = not isFromKit(one) and types.component(one.component, one)
    if type then own[#own + 1] = { type = type, set = one.set, file = one.file, line = one.line } end
    if one.name or #one.inside > 0 then errors.add(one, "%s: a component has no name or children", one.component) end
  end
  for _, one in ipairs(descriptions) do
    local taken = isFromKit(one) and replacementOf(one, own)
    local type = isFromKit(one) and not taken and types.component(one.component, made)
    if type then
      table.insert(made.components, { type = type, set = one.set, file = made.file, line = made.line,
        isFromKit = not isOwnClass(one, made) })
    elseif taken then
      for field, value in pairs(one.set) do  -- fields that the template doesn't set keep the value from the kit
        if taken.set[field] == nil and taken.type.byField[field] then taken.set[field] = value end
      end
    end
  end
  table.move(own, 1, #own, #made.components + 1, made.components)
end

function object(description, around)
  local set = description.set
  local place = description.origin or description
  local made = {
    name = description.name or description.label or "box",
    isNamed = description.isNamed,
    isPrivate = not (description.isPublic or set.public),
    isTemplate = description.isTemplate,
    file = place.file, line = place.line,
    set = set, image = set.image, words = set.words, arrange = set.arrange,
    ground = set.on or around.on,
    place = around.place,
    components = {}, children = {}, templates = {},
  }
  if set.on and not grow.grounds[set.on] then
    errors.add(made, 'there is no ground "%s"%s', set.on, errors.nearest(set.on, grow.grounds))
    made.ground = around.on
  end
  if set.hidden and not made.isNamed and not around.isSample and not made.isPrivate then
    errors.add(made, "%s is hidden and has no name, so nothing can show it", made.name)
  end
  checkPlace(made)
  if made.words then findText(made, made.words, around.isSample) end
  if made.image then findPicture(made, made.image) end
  local components, moving = {}, {}
  local within = { on = made.ground, origin = place, isSample = around.isSample }
  local inner = { on = made.ground, origin = place, isSample = around.isSample,
    place = made.arrange and made.arrange.kind }
  for _, one in ipairs(description.inside) do
    if one.component then
      local isOfKit = isFromKit(one) and not isOwnClass(one, made)
      if isOfKit or not around.isSample then components[#components + 1] = one end
    elseif one.widget == "clip" then
      moving[#moving + 1] = one
    elseif one.isTemplate then
      local template = grow.widget(one, within)
      if template then table.insert(made.templates, template) end
    else
      local child = grow.widget(one, inner)
      if child then
        child.parent = made
        table.insert(made.children, child)
      end
    end
  end
  if #moving > 0 then
    made.clips = {}
    for i, clip in ipairs(moving) do made.clips[i] = clips.read(clip, made) end
  end
  addComponents(made, source.collect({ grow.platform(made), components }, {}, made))
  return made
end

-- Reports widgets that a file created but never placed: a "return" is missing, or a table isn't used. Only checks the
-- files in `made`, since widgets of other files may be placed by files that weren't run.
function grow.noteUnplaced(made)
  local placed = {}
  local function visit(one)
    if placed[one] then return end
    placed[one] = true
    for _, inner in ipairs(one.inside) do visit(inner) end
    if type(one.set.sample) == "table" then
      for _, inner in ipairs(source.collect({ one.set.sample }, {}, one)) do visit(inner) end
    end
  end
  for _, one in ipairs(source.described) do
    if one.isRoot then visit(one) end
  end
  for _, one in ipairs(source.described) do
    if not placed[one] and not isFromKit(one) and made[one.madeFor] then
      errors.add(one, "%s is created but never used: return it or add it to a widget", one.widget or one.component)
    end
  end
end

return grow
