-- Movement: clips of key frames over the parts of a skeleton, checked and put into the form that the player reads.
--     clip{ "start", seconds = 0.5, ball = { scale = { { 0, 1 }, { 0.12, 1.25, "outQuad" } } } }
local notes = require "notes"
local source = require "source"

local clips = {}

local tracks = { x = "number", y = "number", turn = "number", scale = "number", scaleX = "number", scaleY = "number",
  alpha = "number", sprite = "string", on = "boolean" }

clips.eases = { linear = true }
for _, kind in ipairs{ "Sine", "Quad", "Cubic", "Quart", "Quint", "Expo", "Circ", "Back", "Elastic", "Bounce" } do
  for _, side in ipairs{ "in", "out", "inOut" } do clips.eases[side .. kind] = true end
end

-- Keys are { time, value, ease }, in order of time; the ease leads to its key.
function clips.checkKeys(keys, kind, last, place, name)
  local before = -1
  if type(keys) ~= "table" or #keys == 0 then
    notes.add(place, "%s takes keys: { { time, value, ease }, ... }", name)
    return false
  end
  for i, key in ipairs(keys) do
    if type(key) ~= "table" or type(key[1]) ~= "number" or type(key[2]) ~= kind then
      notes.add(place, "%s: key %d is { time, %s, ease }", name, i, kind)
      return false
    end
    if key[1] <= before then notes.add(place, "%s: key %d isn't later than the one before", name, i) end
    if key[1] > last + 1e-6 then notes.add(place, "%s: key %d comes after the end", name, i) end
    if key[3] and not clips.eases[key[3]] then
      notes.add(place, 'there is no ease "%s"%s', key[3], notes.nearest(key[3], clips.eases))
    end
    before = key[1]
  end
  return true
end

local function partCalled(name, object)
  local level = object.children
  while #level > 0 do
    local next = {}
    for _, child in ipairs(level) do
      if child.name == name then return child end
      for _, one in ipairs(child.children) do next[#next + 1] = one end
    end
    level = next
  end
end

local function pathBelow(part, object)
  local path = part.name
  while part.parent ~= object do
    part = part.parent
    path = part.name .. "/" .. path
  end
  return path
end

-- Keys as the program's records.
function clips.keyFrames(keys, isSprite)
  local frames = {}
  for i, key in ipairs(keys) do
    frames[i] = { time = key[1], value = isSprite and source.fullName(key[2]) or key[2], ease = key[3] }
  end
  return frames
end

local function sortedKeys(values)
  local keys = {}
  for key in pairs(values) do keys[#keys + 1] = key end
  table.sort(keys)
  return keys
end

-- A clip as the player's record: { name, seconds, loop, parts = { [path] = { track = keys } } }.
function clips.read(clip, object)
  local read = { name = clip.name, seconds = clip.set.seconds, loop = clip.set.loop or nil, parts = {} }
  if not clip.name or not read.seconds then
    notes.add(clip, "a clip has a name and its seconds")
    return read
  end
  for _, name in ipairs(sortedKeys(clip.set)) do
    local given = clip.set[name]
    if name ~= "seconds" and name ~= "loop" then
      local place = source.placeOf(clip, name)
      local part = partCalled(name, object)
      if not part then
        local names = {}
        for _, child in ipairs(object.children) do names[child.name] = true end
        notes.add(place, 'there is no part "%s" to move%s', name, notes.nearest(name, names))
      elseif type(given) ~= "table" then
        notes.add(place, "%s takes tracks: { scale = { ... } }", name)
      else
        local moves = {}
        for _, track in ipairs(sortedKeys(given)) do
          if not tracks[track] then
            notes.add(place, 'there is no track "%s"%s', track, notes.nearest(track, tracks))
          elseif clips.checkKeys(given[track], tracks[track], read.seconds, place, name .. "." .. track) then
            moves[track] = clips.keyFrames(given[track], track == "sprite")
          end
        end
        for _, key in ipairs(moves.sprite or {}) do
          if not host.pictures[key.value] then
            notes.add(place, 'there is no picture "%s"%s', key.value, notes.nearest(key.value, host.pictures))
          end
        end
        read.parts[pathBelow(part, object)] = moves
      end
    end
  end
  return read
end

return clips
