-- Builds all templates: runs the files, expands widgets to objects, resolves references, measures, checks and writes
-- them. ../templates.cpp provides `host`: files (by name), read(file), types, pictures, sounds, texts, measure(tree,
-- width, height), lines(text, size, width, height, wraps, fits).
local errors = require "errors"
local source = require "source"
local types = require "types"
local grow = require "grow"
local wire = require "wire"
local layout = require "layout"
local measure = require "measure"
local write = require "write"
local kinds = require "kinds"
local clips = require "clips"
local kept = require "kept"

local Canvas = { w = 768, h = 1536 }

local function isTemplate(file)
  return not source.isKit(file) and file ~= "frames.lua"
end

-- Returns the files for which `wanted` is true, sorted.
local function sources(wanted)
  local files = {}
  for file in pairs(host.files) do
    if wanted(file) then files[#files + 1] = file end
  end
  table.sort(files)
  return files
end

local function loadFrames()
  local frames = source.run("frames") or {}
  for _, frame in ipairs(frames) do
    local left, top, right, bottom = layout.sides(frame.corners or 0)
    host.pictures["kit:" .. frame[1]] = {
      w = frame[2], h = frame[3], left = left, top = top, right = right, bottom = bottom,
      shadow = frame.shadow and frames.margins[frame.shadow],
    }
  end
end

-- Functions available in kit files, besides widgets and components.
local function kitWords()
  local words = { a = kinds, picture_size = layout.picture, follows_content = layout.followsContent,
    is_placed_by_parent = layout.isPlacedByParent }
  function words.widget(name, parameters, make)
    local set = {}
    for key, default in pairs(parameters) do
      if key ~= "sample" then set[key] = kinds.of(default) end
    end
    source.widgets[name] = { set = set, make = make, sample = parameters.sample }
  end
  function words.grounds(list) grow.grounds = list end
  function words.ground(name) return grow.grounds[name] or grow.grounds.cream end
  function words.platform(write) grow.platform = write end
  function words.key_frames(keys) return keys and clips.keyFrames(keys) end
  function words.frames_named(list)
    local full = {}
    for i, name in ipairs(list) do full[i] = source.fullName(name) end
    return full
  end
  return words
end

local function loadKit()
  source.widgets.object = { set = { image = kinds.any(), words = kinds.any(), arrange = kinds.any() } }
  source.widgets.clip = { set = { seconds = kinds.number(), loop = kinds.of(false), ["*"] = kinds.any() } }
  local words = kitWords()
  for _, file in ipairs(sources(source.isKit)) do source.run(file, nil, words) end
end

-- Returns the named widgets that a file returns.
local function rootsOf(file)
  local result = source.run(file)
  local list = source.isDescription(result) and { result } or type(result) == "table" and result or {}
  local roots = {}
  for _, one in ipairs(list) do
    if source.isDescription(one) and one.widget then
      if one.name then
        one.isRoot = true
        roots[#roots + 1] = one
      else
        errors.add(one, "a widget that a file returns must have a name")
      end
    end
  end
  return roots
end

-- The game finds the templates of a file by name, so names must be unique. Samples may contain copies of a template.
local function noteDuplicates(templates)
  local taken = {}
  for _, template in ipairs(templates) do
    if taken[template.name] then errors.add(template, 'duplicate template name "%s"', template.name) end
    taken[template.name] = true
  end
end

local function growFile(file, isSample)
  local trees = {}
  for _, description in ipairs(rootsOf(file)) do
    local root = grow.widget(description, { on = "cream", isSample = isSample })
    if root then
      local templates = wire.templatesOf(root)
      wire.namePaths(root)
      for _, template in ipairs(templates) do wire.namePaths(template) end
      local path = (file:match("^(.*/)") or "") .. root.name
      if not isSample then
        local other = kept.roots[path]
        if other and other.keptFrom ~= file then errors.add(description, 'duplicate template path "%s"', path) end
        kept.roots[path] = root
        noteDuplicates(templates)
      end
      trees[#trees + 1] = { root = root, templates = templates, path = path, file = file }
    end
  end
  return trees
end

local build = { samples = {} }

local function isScene(path) return ("/" .. path):find("/scenes/") ~= nil end

-- True for scenes, and for windows whose template has `fill`.
function build.fillsScreen(tree) return isScene(tree.path) or tree.root.set.fill ~= nil end

-- Returns the room along an axis: that of the screen if the root stretches. Returns nil if it fits its content.
local function roomOf(root, horizontal)
  local near, far = layout.edges(root.set, horizontal)
  return near and far and Canvas[horizontal and "w" or "h"] - near - far
end

local function finish(tree)
  local all = { tree.root, table.unpack(tree.templates) }
  for _, one in ipairs(all) do
    wire.fill(one, tree)
    if one == tree.root and isScene(tree.path) then
      measure.place(one, Canvas.w, Canvas.h)
    else
      measure.place(one, roomOf(one, true), roomOf(one, false))
    end
    measure.check(one)
  end
  return write.tree(tree.root, tree.templates)
end

-- Runs the files that must be rebuilt. Returns their names and trees.
local function growChanged()
  local made, trees = {}, {}
  local function make(file)
    made[file] = true
    for _, tree in ipairs(kept.during(file, growFile, file, false)) do trees[#trees + 1] = tree end
  end
  for _, file in ipairs(sources(isTemplate)) do
    if not kept.isGood(file, false) or not kept.addRoots(file) then make(file) end
  end
  for _, file in ipairs(sources(isTemplate)) do  -- only now the templates of all other files are known
    if not made[file] and not kept.isGood(file, true) then make(file) end
  end
  grow.noteUnplaced(made)
  return made, trees
end

local function classesOf(root)
  local classes = {}
  for i, component in ipairs(root.components) do classes[i] = component.type.name end
  return classes
end

-- Builds everything that has changed. Returns all errors, and the trees as texts by path ("scenes/merge_game.scene").
function build.all()
  types.load(host.types)
  kept.load()
  loadFrames()
  loadKit()
  local made, trees = growChanged()
  local texts, roots = {}, {}
  for file in pairs(made) do texts[file], roots[file] = {}, {} end
  for _, tree in ipairs(trees) do  -- only now, since trees may refer to each other
    local ending = isScene(tree.path) and ".scene" or ".template"
    texts[tree.file][tree.path .. ending] = kept.during(tree.file, finish, tree)
    roots[tree.file][tree.path] = classesOf(tree.root)
  end
  for _, file in ipairs(sources(function(file) return made[file] end)) do
    for _, tree in ipairs(kept.during(file, growFile, file, true)) do
      texts[file][tree.path .. ".sample"] = kept.during(file, finish, tree)
      build.samples[tree.path] = tree
    end
    kept.add(file, texts[file], roots[file])
  end
  local written = {}
  for _, file in ipairs(sources(isTemplate)) do
    for path, text in pairs(kept.files[file].made) do written[path] = text end
  end
  return errors.sorted(), written
end

return build
