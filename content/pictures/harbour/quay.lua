-- The quay: pale stones with blue waves between white kerbs
local way = require("pictures/harbour/ground").quay
local sin, pi = math.sin, math.pi

local quay = {}

-- White stones along both edges: one band, then its joints
local function kerb()
  local joints = each(56, function(i)
    local x, y, half = way:along(i / 57)
    return trace("M# #h#M# #h#", x - half - 16, y, 20 + half * 0.06, x + half + 16, y, -20 - half * 0.06)
  end)
  return flat(way:track(11), "#A9946F", 'transform="translate(0 5)"') ..
    flat(way:track(11), "#FFFFFF #FDF5E6 #EFDFC4", "", { 1, 0, 0, 0.1 }) ..
    cut(way:track(11), line(joints, "#CDBB9A", 2.2))
end

local function waves()
  local path, y = "", 690
  while y < 1660 do
    local x, half = way:at(y)
    local upper, lower = {}, {}
    for i = -6, 6 do
      local dy = sin(i * pi / 3) * half * 0.11
      upper[#upper + 1] = { x + i * half / 5, y + dy }
      table.insert(lower, 1, { x + i * half / 5, y + half * 0.2 + dy })
    end
    path, y = path .. smooth(upper) .. "L" .. smooth(lower):sub(2) .. "Z", y + half * 0.78
  end
  return flat(path, "#B9E0F0 #9AD2EA #86C6E4", "", fromAbove)
end

local function joints()
  local path, chance, y, row = "", dice(5), 680, 0
  while y < 1640 do
    local x, half = way:at(y)
    path = path .. trace("M# #H#", x - half, y, x + half) .. steps(7, function(i)
      return trace("M# #v#", x + (i - 3 + row % 2 / 2 + chance(-0.1, 0.1)) * half / 3, y, half * 0.2)
    end)
    y, row = y + half * 0.2, row + 1
  end
  return line(path, "#C9A574", 1.6, { opacity = 0.3 }) ..
    line(path, "#FFFFFF", 1.2, { opacity = 0.5, more = 'transform="translate(1 1.6)"' })
end

local function bollard(x, y, size)
  return at(x, y, spot(-5, 1, 20, 6, "#1F3A45", 0.5, 0.3) .. solid("M-8 2Q-6 -14 -9 -24H9Q6 -14 8 2Q0 5 -8 2Z",
    "#7FA0B5 #4F7288 #2F4A5C", { depth = 4 }) .. ball(0, -27, 14, 8, "#A9C6D6 #5B7C92 #37566B"), size)
end

local function slab(form, fill, joint)
  return flat(form, joint, 'opacity="0.6" transform="translate(-1.5 4)"') .. flat(form, fill, "", { 0.8, 0, 0.2, 1 })
end

-- Flat stones in the lawn, from a door to the quay: { x, y } each
function quay.steps(list)
  return each(list, function(one, i)
    return slab(pebble(one[1], one[2], 17 + i % 2 * 3, 8.5, 0.08, i + 2, 8), "#FFFDF2 #F3E3C4 #DCC49C", "#8C7A50")
  end)
end

function quay.new()
  local inner = way:track(0)
  return blur(5, flat(way:track(12), "#2F5A4C", 'transform="translate(-4 6)"'), 0.4) .. kerb() ..
    flat(inner, "#FFFAEC #F9EBCC #F1DCB4", "", fromAbove) .. cut(inner, waves() .. joints()) ..
    blur(3, line(inner, "#8C6A3C", 4), 0.35) .. each({ 0.2, 0.4, 0.56 }, function(t)
      local x, y, half = way:along(t)
      return bollard(x + half - 8, y, 0.6 + (y - 660) / 1100)
    end)
end

function quay.old()
  local chance = dice(5)
  return flat(way:track(-6), "#C6C39A #ADA678 #97905E", "", fromAbove) ..
    faded(0.7, flat(way:track(-16), "#D3C7A6 #B8A680 #A08C62", "", fromAbove)) .. each(22, function(i)
      local x, y, half = way:along(i / 23)
      local stone = pebble(x + chance(-half, half) * 0.5, y, half * chance(0.24, 0.42), half * 0.17, 0.16, i, 7)
      return slab(stone, "#DDD5C4 #BDB29C", "#6E6048") ..
        (i % 2 == 0 and weeds(x + chance(-half, half) * 0.6, y + 10, 0.5 + 0.3 * i / 23, i) or "")
    end)
end

return quay
