-- Caches the results of the last build by file, together with everything that was looked up for them. Only files for
-- which a lookup would have another result now are rebuilt.
--     files["win_prefabs/WinInventory.lua"] = {
--       uses = { ["text WinInventory:TITLE"] = "Bag", ["file parts/card.lua"] = digest, ... },
--       made = { ["win_prefabs/WinInventory.template"] = lines, ... },
--       roots = { ["win_prefabs/WinInventory"] = { class names } } }
local types = require "types"

local kept = {
  files = {},  -- initially of the last build, then of this one
  roots = {},  -- all templates by path, "parts/reward"; those of unchanged files only contain their classes
}

local uses = { [""] = {} }  -- lookups by file; "" is the kit, on which all files depend
local running = { "" }
local now = {}              -- functions by kind that return the current result of a lookup

-- Calls `work` and records its lookups for the file.
function kept.during(file, work, ...)
  uses[file] = uses[file] or {}
  running[#running + 1] = file
  local results = table.pack(pcall(work, ...))
  running[#running] = nil
  if not results[1] then error(results[2], 0) end
  return table.unpack(results, 2, results.n)
end

function kept.running() return running[#running] end

-- Returns "a.lua, b.lua, a.lua" if the file is requested while it is running, otherwise nil.
function kept.circle(file)
  for i = #running, 1, -1 do
    if running[i] == file then return table.concat(running, ", ", i) .. ", " .. file end
  end
end

local function note(kind, name)
  local list, key = uses[running[#running]], kind .. " " .. name
  if list[key] == nil then list[key] = now[kind](name) end
end

-- Wraps a table so that every lookup is recorded. `describe` converts a result to a text.
local function watched(kind, known, describe)
  now[kind] = function(name) return known[name] and describe(known[name]) or "" end
  return setmetatable({}, {
    __index = function(_, name)
      note(kind, name)
      return known[name]
    end,
    __newindex = known,
    __pairs = function() return next, known end,
  })
end

local digests = {}
function now.file(file)
  digests[file] = digests[file] or host.digest(host.read(file) or "")
  return digests[file]
end
function kept.useFile(file) note("file", file) end

function now.template(path)
  local root, classes = kept.roots[path], {}
  for i, component in ipairs(root and root.components or {}) do classes[i] = component.type.name end
  return table.concat(classes, " ")
end
function kept.useTemplate(path) note("template", path) end

function kept.load()
  host.texts = watched("text", host.texts, function(text) return text end)
  host.sounds = watched("sound", host.sounds, function() return "here" end)
  host.pictures = watched("picture", host.pictures, function(picture)
    return ("%g %g %g %g %g %g"):format(picture.w, picture.h, picture.left, picture.top, picture.right, picture.bottom)
  end)
  local read = load(host.kept or "", "=kept", "t", {})
  local last = read and read()
  if last and last.state == host.state then kept.files = last.files end
end

-- Whether all lookups for a file would have the same results: either those of other templates, or all others.
function kept.isGood(file, ofTemplates)
  local old = kept.files[file]
  if not old then return false end
  for key, value in pairs(old.uses) do
    local kind, name = key:match("^(%a+) (.*)$")
    if (kind == "template") == ofTemplates and now[kind](name) ~= value then return false end
  end
  return true
end

-- Makes the templates of an unchanged file available for references. Returns false if another file uses the same path.
function kept.addRoots(file)
  for path, classes in pairs(kept.files[file].roots) do
    if kept.roots[path] then return false end
    local root = { keptFrom = file, components = {} }
    for i, name in ipairs(classes) do root.components[i] = { type = types.byName[name] } end
    kept.roots[path] = root
  end
  return true
end

-- Collects all lookups for a file: its own, those of files that it includes, and those of the kit.
local function allUses(file, into, seen)
  seen[file] = true
  for key, value in pairs(uses[file] or {}) do
    into[key] = value
    local other = key:match("^file (.*)$")
    if other and not seen[other] then allUses(other, into, seen) end
  end
  return into
end

function kept.add(file, made, roots)
  local seen = {}
  kept.files[file] = { uses = allUses(file, allUses("", {}, seen), seen), made = made, roots = roots }
end

local function write(value, out)
  if type(value) ~= "table" then
    out[#out + 1] = ("%q"):format(value)
    return
  end
  out[#out + 1] = "{"
  for key, part in pairs(value) do
    out[#out + 1] = ("[%q]="):format(key)
    write(part, out)
    out[#out + 1] = ","
  end
  out[#out + 1] = "}"
end

-- Serialises the cache for the next build.
function kept.text()
  local out = { "return " }
  write({ state = host.state, files = kept.files }, out)
  return table.concat(out)
end

return kept
