-- The film about the first garden: a duckling looks in, and wherever it hops, something is restored. At the end the
-- guests come across the pond.
local w, h, seconds = 576, 720, 16
local change = 11.1  -- cut from the garden to the pond, through white

-- The positions of the cottage's pictures, as in templates/parts/places/cottage.lua.
local places = {
  sky = { -192, -88, 1152, 500 }, ground = { -192, 212, 1152, 1412 }, smoke = { 220, 90, 200, 200 },
  cottage = { 96, 280, 588, 528 }, tree = { -196, 218, 452, 694 }, fountain = { 404, 718, 400, 350 },
  beds = { -44, 860, 392, 232 }, pond = { 418, 1036, 384, 304 }, tea = { -44, 1024, 376, 346 },
  path = { 258, 738, 312, 892 }, light = { -192, -88, 1152, 1200 },
}

local function between(a, b, t) return a + (b - a) * t end
local function part(t, from, to) return math.max(0, math.min(1, (t - from) / (to - from))) end
local function smooth(t) return t * t * (3 - 2 * t) end
local function bounce(t)  -- overshoots and returns
  local u = t - 1
  return 1 + 2.7 * u * u * u + 1.7 * u * u
end

-- --- The garden, seen by a camera with x and y in its centre

local x, y, zoom = 0, 0, 1
local function put(name, left, top, wide, high, scale, turn, alpha)
  local middleX, middleY = w / 2 + (left + wide / 2 - x) * zoom, h / 2 + (top + high / 2 - y) * zoom
  show(name, middleX, middleY, zoom * (scale or 1), turn, alpha)
end
local function place(name, scale, alpha)
  local left, top, wide, high = table.unpack(places[name])
  put("cottage:" .. name, left, top, wide, high, scale, 0, alpha)
end

-- What is restored and when, in drawing order
local waking = { { "cottage", 9.5 }, { "tree", 8.7 }, { "path", 5.5 }, { "fountain", 7.1 }, { "beds", 6.3 },
  { "pond", 7.9 }, { "tea", 8.1 } }

local function sparks(name, age)
  local left, top, wide, high = table.unpack(places[name])
  for i = 1, 14 do
    local angle, far = i * 2.4, smooth(part(age, 0, 0.8)) * (0.3 + 0.04 * (i % 5))
    put(i % 2 == 0 and "kit:spark" or "kit:star", left + wide / 2 + math.cos(angle) * wide * far,
      top + high / 2 + math.sin(angle) * high * far + 60 * age * age, 0, 0, (0.8 + i % 3 * 0.4) * (1 - 0.5 * age),
      age * 120, 1 - part(age, 0.45, 0.95))
  end
end

local function garden(t)
  local near = smooth(part(t, 0, 4.5))
  local far = smooth(part(t, 8.6, 10.6))
  x, y = between(between(330, 360, near), 384, far), between(between(560, 800, near), 720, far)
  zoom = between(between(0.96, 0.8, near), 0.72, far)
  place "sky"
  place "ground"
  if t > 9.6 then place("smoke", 1, part(t, 9.7, 10.2)) end
  for _, one in ipairs(waking) do
    local age = t - one[2]
    if age > 0 then place(one[1], between(0.86, 1, bounce(part(age, 0, 0.4))), part(age, 0, 0.14)) end
  end
  place "light"
  for _, one in ipairs(waking) do
    local age = t - one[2]
    if age > 0 and age < 0.95 then sparks(one[1], age) end
  end
end

-- --- The duckling. It hops along the lower edge, which always hides its lower half.

local hops = { 4.6, 5.5, 6.3, 7.1, 7.9, 8.7, 9.5, 10.3 }
local stops = { 110, 290, 150, 430, 300, 120, 290, 290 }
local function duckling(t)
  if t < 3.1 then return end
  if t < 4.6 then  -- looks in from below
    local up = bounce(part(t, 3.1, 3.6))
    return show("messages:listening", stops[1], h + 130 - 190 * up, 1, 5 * math.sin((t - 3.1) * 5))
  end
  for i = 1, #hops - 1 do
    if t < hops[i + 1] then
      local way = smooth(part(t, hops[i] + 0.25, hops[i + 1]))
      local high = math.sin(way * math.pi)
      local lean = (stops[i + 1] - stops[i]) * 0.06 * high
      return show("messages:greeting", between(stops[i], stops[i + 1], way), h - 60 - 34 * high, 1, lean)
    end
  end
  show("messages:greeting", stops[#stops], h - 60 + 260 * smooth(part(t, 10.3, 10.8)), 1)
end

-- --- The guests

-- The shoulders of the guests, as in templates/parts/places/boat.lua, and when each begins to wave
local arms = { { "bear", -120, 178, 0 }, { "panda", 122, 174, 0.3 }, { "rabbit", -270, 148, 0.6 },
  { "fox", 272, 146, 0.9 } }

local function guests(t)
  local closer = smooth(part(t, 10.8, 15.5))
  local scale = between(0.6, 0.66, closer)
  show("title:pond", w / 2, between(250, 190, closer), scale)
  local come = 1 - (1 - part(t, 10.3, 12.3)) ^ 3
  local boatX, boatY = w / 2 + between(-620, 0, come), 560 + 4 * math.sin(t * 2.2)
  local turn = 1.6 * math.sin(t * 1.9) + 3 * (1 - come)
  local size = 0.72
  local function aboard(name, dx, dy, more)
    show(name, boatX + dx * size, boatY - dy * size, size, more or turn)
  end
  aboard("title:boat_back", 0, 129)
  for _, arm in ipairs(arms) do
    local side = arm[2] < 0 and -1 or 1
    local wave = side * 13 * math.sin((t - arm[4]) * 7) * part(t, 12 + arm[4] / 2, 12.4 + arm[4] / 2)
    local radians = math.rad(wave)  -- the pivot is the shoulder, 80 below the centre
    aboard("title:arm_" .. arm[1], arm[2] + 80 * math.sin(radians), arm[3] + 80 * math.cos(radians), wave)
  end
  aboard("title:boat", 0, 125)
  local fall = part(t, 12.7, 13.3)
  if fall > 0 then
    show("title:logo", w / 2, between(-150, 150, bounce(fall)), 0.78, 1.2 * math.sin(t * 1.6), part(fall, 0, 0.2))
  end
end

film{ "story", w = w, h = h, seconds = seconds, rate = 24, music = "music:theme",
  sounds = {
    { 3.1, "merge_game:hello" }, { 5.5, "merge_game:merge_items1" }, { 6.3, "merge_game:merge_items2" },
    { 7.1, "merge_game:merge_items3" }, { 7.9, "merge_game:merge_items1" }, { 8.7, "merge_game:merge_items2" },
    { 9.5, "merge_game:merge_items3" }, { 12.8, "merge_game:complete_task" },
  },
  draw = function(t)
    if t < change then garden(t) duckling(t) else guests(t) end
    local light = math.max(1 - part(t, 0, 0.5), 1 - part(math.abs(t - change), 0, 0.25),
      part(t, seconds - 0.6, seconds - 0.1))
    if light > 0 then show("kit:white", w / 2, h / 2, 400, 0, light) end
  end }
