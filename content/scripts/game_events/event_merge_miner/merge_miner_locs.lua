-- Builds the mine's six places from the maps in places/. Each place can be solved with the items that it contains:
-- whoever changes a map must recalculate what its blockers ask for. Rocks must never move: boards that players have begun
-- are stored, but rocks are drawn where the map has them.
--
-- A map has one line per row: seven cells, then the letters of the blockers (fog) over them. The player starts at the
-- bottom.
--   .          free; only in the open part at the bottom: items next to it start unlocked, and no blocker covers those
--   # * % &    rock, with a lamp, with plants
--   o1 l2 t3   an item with its level: the place's own chain, a light, a tool
--   s1 g2 d1   event energy, gold, diamonds
--   b          a prize box
--   A to F     emitters, R the endless emitter, T the large sight, X to Z barriers: at their upper left cell
--   -          covered by one of these
dofile "things.lua"

local names = {
  "lamp_mine", "crystal_lake", "mushroom_hollow", "valley_of_bones", "sailors_cove", "house_of_the_sun",
}
places = {}

local width = 7
-- The items of each dig, in turn: a small letter is level 1, a capital level 2.
local digs = { "ootll", "ootto", "oltst", "oottl", "ogtlo" }
local digPrice = 5  -- in event energy
-- The endless emitter (R) starts with three free digs. After `paidDigs` others it rests for an hour, or until the
-- player pays diamonds. So there is always something to dig, even if the player has wasted all other items. It must
-- stand in the open part, or under a blocker that can be reached from there.
local freeDigs, paidDigs, restSeconds, restPrice = { "OTL", "Oot", "STo" }, 15, 3600, 4
-- The extra item that a merge produces, by the item made: one for each of the higher levels.
local extras = { o5 = "s1", o6 = "g2", t6 = "s1" }
-- The contents of the prize boxes, in turn.
local prizes = { "SGo", "DGs", "SOT", "Dsg" }

local rocks = { ["#"] = true, ["*"] = "lamp", ["%"] = "plant1", ["&"] = "plant2" }
local currencies = { s = "event_energy", g = "gold", d = "diamonds" }

-- Converts a word of the map, such as "o3", to an item key.
local function toKey(place, word)
  local kind, level = word:match "^(%l)(%d)$"
  local name = kind == "o" and mines[place].chain or kind == "l" and "light" or kind == "t" and "tools" or
    currencies[kind]
  return letters(name) .. level
end

-- Creates a dig that produces these items, one letter each. Neighbouring equal letters become one entry with a count.
local function dig(place, number, items, cost)
  local cycle, last, count = _create_emitter_cycle(number), nil, 0
  if cost > 0 then _emitter_cycle_add_unlock_cost(cycle, "event_energy", cost) end
  local function add() if last then _emitter_cycle_add_unlock_item(cycle, last, count) end end
  for letter in items:gmatch "%a" do
    local key = toKey(place, letter:lower() .. (letter:match "%u" and 2 or 1))
    if key ~= last then
      add()
      last, count = key, 0
    end
    count = count + 1
  end
  add()
  return cycle
end

local function addDigs(cycles, place, count, list, cost)
  for i = 1, count do cycles:Add(dig(place, cycles.Count, list[(i - 1) % #list + 1], cost)) end
  return cycles
end
local function digsOf(...) return addDigs(_create_emitter_cycles(), ...) end

-- Neighbouring rocks become one wall; single boulders alternate between three pictures.
local function addRocks(location, y, row)
  local x = 0
  while x < width do
    local kind, length = rocks[row[x + 1]], 1
    if kind == true then
      while rocks[row[x + length + 1]] == true do length = length + 1 end
      _add_location_wall(location, length > 1 and "rock" or "rock" .. (x + y) % 3 + 1, x, y, length, 1)
    elseif kind then
      _add_location_wall(location, kind, x, y, 1, 1)
    end
    x = x + length
  end
end

-- Adds everything that has a letter of its own on the map. Prize boxes ("b") were numbered by rowsOf().
local function addProperties(location, number, place)
  local mine = mines[number]
  for name, emitter in pairs(place.emitters) do
    local digCount, points = table.unpack(emitter)
    _set_emitter_property(_create_location_property(location, name, letters(mine.emitter) .. 1), points,
      digsOf(number, digCount, digs, digPrice))
  end
  _set_endless_emitter_property(_create_location_property(location, "R", letters(mine.endless) .. 1),
    addDigs(digsOf(number, #freeDigs, freeDigs, 0), number, paidDigs, digs, digPrice), restSeconds, restPrice)
  for name, barrier in pairs(place.barriers) do
    local opener, rewards = table.unpack(barrier)
    local property = _create_barrier_property(toKey(number, opener))
    for word in rewards:gmatch "%S+" do _add_item_at_end_to_barrier(property, toKey(number, word)) end
    _set_barrier_property(_create_location_property(location, name, letters(mine.barrier) .. 1), property)
  end
  for made, extra in pairs(extras) do
    local action = _add_location_merge_action(location, toKey(number, made))
    _add_item_to_location_merge_action(action, toKey(number, extra))
  end
  for i, prize in ipairs(prizes) do
    _set_emitter_property(_create_location_property(location, "b" .. i, "bE1"), 0, digsOf(number, 1, { prize }, 0))
  end
end

-- A blocker covers the rectangle of its letter.
local function addFog(location, number, place)
  for i, blocker in ipairs(place.fog) do
    local points, items = table.unpack(blocker)
    local letter, left, top, right, bottom = string.char(96 + i), width, nil, 0, 0
    for y, row in ipairs(place.rows) do
      local first, last = row.fog:find(letter .. "+")
      if first then left, top, right, bottom = first - 1, top or y - 1, last, y end
    end
    local fog = _add_location_blocker(location, i, letter, left, top, right - left, bottom - top, points)
    for word, count in items:gmatch "(%l%d)%*?(%d*)" do
      _add_blocker_unlock_item(fog, toKey(number, word), tonumber(count) or 1)
    end
  end
end

local function rowsOf(place)
  local rows, boxes = {}, 0
  for line in place.map:gmatch "[^\n]+" do
    local row = {}
    for word in line:gmatch "%S+" do
      if word == "b" then
        boxes = boxes + 1
        word = "b" .. (boxes - 1) % #prizes + 1
      end
      row[#row + 1] = word
    end
    row.fog = table.remove(row)
    rows[#rows + 1] = row
  end
  return rows
end

-- Reads only the requested place, so that an error in one map leaves the others playable.
local function read(number)
  if not places[number] then
    reloadfile("places/" .. names[number] .. ".lua")
    places[number].rows = rowsOf(places[number])
  end
  return places[number]
end

function extern_GetLocation(index)
  local number = index + 1
  if not names[number] then return nil end
  local place = read(number)
  local location = _create_location_info(index, width, #place.rows, index)
  addProperties(location, number, place)
  addFog(location, number, place)
  for i, row in ipairs(place.rows) do addRocks(location, i - 1, row) end
  return location
end

-- Converts a word of the map to what C++ expects: an item key, the name of a property, or an empty text
local function cell(number, word)
  if word == "." or word == "-" then return "" end
  if rocks[word] then return "BL1" end
  if word == "T" then return letters(mines[number].sight) .. 1 end
  return word:match "^[^b%u]%d$" and toKey(number, word) or word
end

function extern_GetLocationMap(index, cells)
  if not names[index + 1] then return end
  for _, row in ipairs(read(index + 1).rows) do
    for _, word in ipairs(row) do cells:Add(cell(index + 1, word)) end
  end
end
