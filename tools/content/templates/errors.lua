-- Collects errors in templates, so that one build reports all of them, with suggestions for misspelled names.
local errors = { list = {} }
local seen = {}

-- `place` is any table with `file` and `line`.
function errors.add(place, text, ...)
  if select("#", ...) > 0 then text = text:format(...) end
  local file, line = place.file or "", place.line or 0
  local key = file .. ":" .. line .. ":" .. text
  if seen[key] then return end
  seen[key] = true
  errors.list[#errors.list + 1] = { file = file, line = line, text = text }
end

function errors.sorted()
  table.sort(errors.list, function(a, b)
    if a.file ~= b.file then return a.file < b.file end
    if a.line ~= b.line then return a.line < b.line end
    return a.text < b.text
  end)
  return errors.list
end

-- Returns the edit distance of two words: letters to change, insert, delete or swap. Results above `most` are inexact.
function errors.distance(a, b, most)
  if math.abs(#a - #b) > most then return most + 1 end
  local before, row = {}, {}
  for j = 0, #b do row[j] = j end
  for i = 1, #a do
    local above = row
    row = { [0] = i }
    for j = 1, #b do
      local change = a:byte(i) == b:byte(j) and 0 or 1
      row[j] = math.min(above[j] + 1, row[j - 1] + 1, above[j - 1] + change)
      if i > 1 and j > 1 and a:byte(i) == b:byte(j - 1) and a:byte(i - 1) == b:byte(j) then
        row[j] = math.min(row[j], before[j - 2] + 1)
      end
    end
    before = above
  end
  return row[#b]
end

-- Returns ', did you mean "button"?' or an empty text. `names` is a table by name, or a list.
function errors.nearest(name, names)
  name = tostring(name)
  local low, best, least = name:lower(), nil, math.max(1, #name // 3) + 1
  for key, value in pairs(names) do
    local other = type(key) == "string" and key or value
    if type(other) == "string" then
      local distance = errors.distance(low, other:lower(), least)
      if distance < least or (distance == least and best and other < best) then best, least = other, distance end
    end
  end
  return best and (', did you mean "%s"?'):format(best) or ""
end

return errors
