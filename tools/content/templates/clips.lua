-- Animation: clips of keyframes for the parts of a skeleton. Checks them and converts them to the player's format.
--     clip{ "start", seconds = 0.5, ball = { scale = { { 0, 1 }, { 0.12, 1.25, "outQuad" } } } }
local errors = require "errors"
local source = require "source"

local clips = {}

local tracks = { x = "number", y = "number", turn = "number", scale = "number", scaleX = "number", scaleY = "number",
  alpha = "number", sprite = "string", on = "boolean" }

local eases = { linear = true }
for _, kind in ipairs{ "Sine", "Quad", "Cubic", "Quart", "Quint", "Expo", "Circ", "Back", "Elastic", "Bounce" } do
  for _, side in ipairs{ "in", "out", "inOut" } do eases[side .. kind] = true end
end

-- Converts keys to the records of the C++ type.
function clips.keyFrames(keys, isSprite)
  local frames = {}
  for i, key in ipairs(keys) do
    frames[i] = { time = key[1], value = isSprite and source.fullName(key[2]) or key[2], ease = key[3] }
  end
  return frames
end

-- Returns what is wrong with a key { time, value, ease }, or nil. `before` is the time of the previous key.
local function wrongKey(key, track, before, seconds)
  if type(key) ~= "table" or type(key[1]) ~= "number" or type(key[2]) ~= tracks[track] then
    return ("must be { time, %s, ease }"):format(tracks[track])
  end
  if key[1] <= before then return "must be later than the previous key" end
  if key[1] > seconds + 1e-6 then return "comes after the end of the clip" end
  if key[3] and not eases[key[3]] then
    return ('has an unknown ease "%s"%s'):format(key[3], errors.nearest(key[3], eases))
  end
  local picture = track == "sprite" and source.fullName(key[2])
  if picture and not host.pictures[picture] then
    return ('shows an unknown picture "%s"%s'):format(picture, errors.nearest(picture, host.pictures))
  end
end

-- Checks and converts one track of a part. Returns nil after reporting an error.
local function readTrack(keys, track, seconds, place)
  if not tracks[track] then
    errors.add(place, 'there is no track "%s"%s', track, errors.nearest(track, tracks))
    return nil
  end
  local before = -1
  for i, key in ipairs(type(keys) == "table" and keys or { keys }) do
    local wrong = wrongKey(key, track, before, seconds)
    if wrong then
      errors.add(place, "%s: key %d %s", track, i, wrong)
      return nil
    end
    before = key[1]
  end
  return clips.keyFrames(keys, track == "sprite")
end

-- Collects the paths of all objects below, by name.
local function partsBelow(object, path, into)
  for _, child in ipairs(object.children) do
    local own = path .. child.name
    into[child.name] = into[child.name] or own
    partsBelow(child, own .. "/", into)
  end
  return into
end

-- Converts a clip to the player's record: { name, seconds, loop, parts = { [path] = { track = keys } } }.
function clips.read(clip, object)
  local read = { name = clip.name, seconds = clip.set.seconds, loop = clip.set.loop, parts = {} }
  if not clip.name or not read.seconds then
    errors.add(clip, 'a clip needs a name and a duration: clip{ "name", seconds = 1, ... }')
    return read
  end
  local parts = partsBelow(object, "", {})
  for name, moves in pairs(clip.set) do
    if name ~= "seconds" and name ~= "loop" then
      local place, path = source.placeOf(clip, name), parts[name]
      if path and type(moves) == "table" then
        read.parts[path] = {}
        for track, keys in pairs(moves) do read.parts[path][track] = readTrack(keys, track, read.seconds, place) end
      elseif path then
        errors.add(place, "%s takes tracks: { scale = { ... } }", name)
      else
        errors.add(place, 'there is no object "%s" to animate%s', name, errors.nearest(name, parts))
      end
    end
  end
  return read
end

return clips
