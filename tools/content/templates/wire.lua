-- Assigns a path to every object and resolves the references of components: to an object with the field's name, or with
-- the name given in the template.
local errors = require "errors"
local source = require "source"
local types = require "types"
local kept = require "kept"

local wire = {}

-- Siblings with equal names become row, row2, row3.
function wire.namePaths(root)
  root.path = ""
  local function name(parent)
    local taken = {}
    for _, child in ipairs(parent.children) do
      local own, count = child.name, 1
      while taken[own] do
        count = count + 1
        own = child.name .. count
      end
      taken[own] = true
      child.path = parent.path == "" and own or parent.path .. "/" .. own
      name(child)
    end
  end
  name(root)
end

-- Returns all templates in a file, which may be nested. Each is a tree of its own.
function wire.templatesOf(root)
  local list = {}
  local function visit(object)
    for _, template in ipairs(object.templates) do
      list[#list + 1] = template
      visit(template)
    end
    for _, child in ipairs(object.children) do visit(child) end
  end
  visit(root)
  return list
end

local function has(object, wanted)
  local class = types.byName[wanted]
  if not class or not class.component then return true end
  for _, component in ipairs(object.components) do
    if types.isA(component.type, wanted) then return true end
  end
  return false
end

local function isCalled(object, name) return object.name == name or "_" .. object.name == name end

-- Returns all objects with this name below `from` (only the nearest level if `nearest`), and one without the component.
local function below(from, name, wanted, seesPrivate, nearest)
  local found, lacking = {}, nil
  local level = { from }
  while #level > 0 do
    local next = {}
    for _, object in ipairs(level) do
      if isCalled(object, name) and (seesPrivate or not object.isPrivate) then
        if has(object, wanted) then found[#found + 1] = object else lacking = lacking or object end
      end
      for _, child in ipairs(object.children) do next[#next + 1] = child end
    end
    if nearest and #found > 0 then break end
    level = next
  end
  return found, lacking
end

local function inOrder(objects, root)
  local order, index = {}, 0
  local function visit(object)
    index = index + 1
    order[object] = index
    for _, child in ipairs(object.children) do visit(child) end
  end
  visit(root)
  table.sort(objects, function(a, b) return order[a] < order[b] end)
  return objects
end

local function pathTo(object) return object.path == "" and "." or object.path end

local function templateCalled(name, wanted, file)
  for _, template in ipairs(file.templates) do
    if isCalled(template, name) and has(template, wanted) then return "@" .. template.name end
  end
end

local function isPathIn(tree, path)
  if tree.path == path then return true end
  for _, child in ipairs(tree.children) do
    if isPathIn(child, path) then return true end
  end
  return false
end

-- Finds the target that a template names: "." or an object below, then in the ancestors' trees, a template of the file,
-- and finally another file.
local function findNamed(name, wanted, object, component, tree, file)
  if name == "." then
    if has(object, wanted) then return pathTo(object) end
    return nil, "itself with " .. wanted
  end
  local from, lacking = object, nil
  while from do
    local found, without = below(from, name, wanted, component.isFromKit, true)
    if found[1] then return pathTo(found[1]) end
    lacking = lacking or without
    from = from.parent
  end
  local template = templateCalled(name:gsub("^@", ""), wanted, file)
  if template then return template end
  local root = kept.roots[name]
  if root then
    kept.useTemplate(name)
    if isPathIn(tree, name) then errors.add(component, '"%s" is both an object here and a template', name) end
    if has(root, wanted) then return name end
    lacking = root
  end
  if lacking then return nil, ('an object with %s: "%s" has none'):format(wanted, name) end
  local names = {}
  local function visit(one)
    if not one.isPrivate then names[one.name] = true end
    for _, child in ipairs(one.children) do visit(child) end
  end
  visit(tree)
  for path in pairs(kept.roots) do names[path] = true end
  return nil, ('an object: there is no "%s"%s'):format(name, errors.nearest(name, names))
end

local function canvasAbove(object, wanted)
  while object do
    if has(object, wanted) then return pathTo(object) end
    object = object.parent
  end
end

-- An empty field refers to the object with the same name.
local function findByField(field, object, component, tree, file)
  local isList = field.kind == "list"
  local wanted = isList and field.element.type or field.type
  if wanted:match("[^.]+$") == "Canvas" then return canvasAbove(object, wanted), true end
  local found, lacking = below(object, field.name, wanted, component.isFromKit, not isList)
  if isList then
    local paths = {}
    for _, one in ipairs(inOrder(found, tree)) do paths[#paths + 1] = pathTo(one) end
    return #paths > 0 and paths or nil
  end
  if #found > 1 then
    errors.add(found[2], '%s.%s: two objects are called "%s"', component.type.name, field.name, found[1].name)
  end
  if found[1] then return pathTo(found[1]) end
  local template = templateCalled(field.name, wanted, file)
  if template then return template end
  if lacking then
    errors.add(lacking, '%s.%s takes an object with %s, and "%s" has none', component.type.name, field.name, wanted,
      lacking.name)
    return nil, true
  end
end

-- Reports names that differ in one letter from a field that is still empty.
local function noteNearMiss(field, object, component)
  local function visit(one)
    local isNear = one.isNamed and errors.distance(one.name:lower(), field.name:lower(), 1) <= 1
    if isNear and not isCalled(one, field.name) then
      errors.add(one, 'is "%s" meant for %s.%s? Then it must be called "%s"', one.name, component.type.name, field.name,
        field.name)
    end
    for _, child in ipairs(one.children) do visit(child) end
  end
  visit(object)
end

local function isReference(field)
  return field.kind == "reference" or field.kind == "list" and field.element.kind == "reference"
end

local function isEmpty(list)
  for _ in pairs(list) do return false end
  return true
end

-- Checks the names of pictures and sounds. C++ has them as strings, so their fields are recognised by name.
local function checkNames(component, field, value)
  local known = field.name:find("[sS]prite") and host.pictures or field.name:find("[sS]ound") and host.sounds
  if not known or isEmpty(known) then return end
  for _, name in ipairs(type(value) == "table" and value or { value }) do
    if type(name) == "string" and name:find(":", 1, true) and not known[name] then
      errors.add(component, '%s.%s: there is no "%s"%s', component.type.name, field.name, name,
        errors.nearest(name, known))
    end
  end
end

local function fill(component, object, tree, file)
  component.values = {}
  for key in pairs(component.set) do
    if not component.type.byField[key] then
      errors.add(source.placeOf(component, key), "%s has no field \"%s\"%s", component.type.name, key,
        errors.nearest(key, component.type.byField))
    end
  end
  types.findReference = function(name, wanted) return findNamed(name, wanted, object, component, tree, file) end
  for _, field in ipairs(component.type.fields) do
    local given = component.set[field.name]
    local isLeft = given == nil or given == false and (component.isFromKit or isReference(field))
    if not isLeft then
      local value, wanted = types.valueOf(field, given)
      if value == nil then
        errors.add(source.placeOf(component, field.name), "%s.%s takes %s", component.type.name, field.name, wanted)
      end
      component.values[field.name] = value
      checkNames(component, field, value)
    elseif given == nil and isReference(field) then
      local value, isSettled = findByField(field, object, component, tree, file)
      component.values[field.name] = value
      if value == nil and not isSettled and not component.isFromKit then
        if field.optional then
          noteNearMiss(field, object, component)
        else
          local wanted = field.kind == "list" and field.element.type or field.type
          errors.add(component, '%s needs "%s", an object with %s', component.type.name, field.name, wanted)
        end
      end
    end
  end
end

-- `file` contains the root and the templates of the file.
function wire.fill(tree, file)
  local function visit(object)
    for _, component in ipairs(object.components) do fill(component, object, tree, file) end
    for _, child in ipairs(object.children) do visit(child) end
  end
  visit(tree)
end

return wire
