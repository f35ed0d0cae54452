-- Drawing functions for living things in gardens: trees and bushes, fruit, blossoms, weeds, animals.
local sin, cos, pi = math.sin, math.cos, math.pi

local nature = {}

-- --- Trees and bushes

-- A bush of the permanent scenery
function nature.bush(x, y, list, kind, seed)
  return shadow(x, y + 10, 120, 26, 0.5, 0.3) .. at(x, y, leaves(list, kind, seed, 17))
end

-- A small distant tree without a shadow
function nature.farTree(x, y, size, seed, kind)
  return at(x, y, area(-4, -22, 8, 24, 3, "#B98555 #8C5A33") ..
    leaves({ { 0, -42, 27, 25 }, { -12, -30, 20, 15 }, { 13, -31, 19, 15 } }, kind or "far", seed, 9), size)
end

-- A branch from one point to another, bent towards a third one: w1 wide at its beginning and w2 at its end
function nature.limb(x1, y1, cx, cy, x2, y2, w1, w2, bark)
  local across = math.atan(y2 - y1, x2 - x1) + pi / 2
  local dx, dy, w = cos(across) / 2, sin(across) / 2, (w1 + w2) / 2
  return solid(trace("M# #Q# # # #L# #Q# # # #Z", x1 - dx * w1, y1 - dy * w1, cx - dx * w, cy - dy * w, x2 - dx * w2,
    y2 - dy * w2, x2 + dx * w2, y2 + dy * w2, cx + dx * w, cy + dy * w, x1 + dx * w1, y1 + dy * w1), bark,
    { depth = w1 * 0.3, shade = "#2E251D" })
end

-- A row of weeds, alternately tall and short
function nature.weeds(x, y, step, count, size, seed)
  return steps(count, function(i)
    return weeds(x + i * step, y + i % 2 * 8, size + i % 3 * 0.12, seed + i)
  end)
end

-- --- Things on a treetop

-- Returns random points inside the ovals { x, y, rx, ry }, at least `far` from each other.
local function scattered(ovals, far, seed)
  local places, chance = {}, dice(seed)
  for _ = 1, 400 do
    local oval = ovals[math.floor(chance(1, #ovals + 0.99))]
    local angle, away = chance(0, 2 * pi), math.sqrt(chance(0, 0.74))
    local x, y = oval[1] + oval[3] * away * cos(angle), oval[2] + oval[4] * away * sin(angle)
    local isFree = true
    for _, one in ipairs(places) do isFree = isFree and (one[1] - x) ^ 2 + (one[2] - y) ^ 2 > far * far end
    if isFree then places[#places + 1] = { x, y } end
  end
  return places
end

-- Round blossoms with their colours
nature.flowers = {
  pink = "#FFE3EC #FF8FB5 #E0608C", white = "#FFFFFF #FFE3EC #F0A8C2", gold = "#FFF3B0 #FFD14A #F29A1A",
  violet = "#E9DCFF #B195EE #7A58C4", blue = "#DDF3FF #7FC4F5 #3F86CF",
}

-- `kinds` are names of flowers, used in turn.
function nature.blossoms(ovals, far, kinds, seed)
  local chance = dice(seed)
  return each(scattered(ovals, far, seed), function(place, i)
    local size = chance(4.6, 7)
    return ball(place[1], place[2], size, size, nature.flowers[kinds[i % #kinds + 1]])
  end)
end

-- Small leaves that catch the light, in groups of three
function nature.sprigs(ovals, far, seed)
  return each(scattered(ovals, far, seed), function(place, i)
    return steps(3, function(k)
      return at(place[1], place[2], flat("M0 0Q7 -7 17 0Q7 6 0 0Z", i % 3 == 0 and "#E6F9A4 #A6DB66" or
        "#BFE978 #6FBF56"), 1, 50 * k - 150 + i * 37 % 50)
    end)
  end)
end

-- Fruit, each with a shadow
function nature.fruit(ovals, far, code, size, seed)
  local chance = dice(seed)
  return each(scattered(ovals, far, seed), function(place)
    local x, y = place[1], place[2]
    return spot(x - size * 0.08, y + size * 0.16, size * 0.58, size * 0.52, "#17402C", 0.6, 0.3) ..
      emoji(code, x, y, size * chance(0.88, 1.12), { turn = chance(-24, 24) })
  end)
end

-- --- Animals

-- An animal on the lawn with its shadow, which may have its own width `w`
function nature.animal(code, x, y, size, w)
  return oval(x - size * 0.05, y + size * 0.44, w or size * 0.72, size * 0.15, "#1F5A35", { opacity = 0.45 }) ..
    emoji(code, x, y, size)
end

-- A boat or a bird in the water. The water in its emoji is cut off.
function nature.afloat(code, x, y, size)
  return oval(x, y + size * 0.3, size * 0.94, size * 0.16, "#146A84", { opacity = 0.35 }) ..
    cut(trace("M# #H#V#H#Z", x - size, y - size, x + size, y + size * 0.27, x - size), emoji(code, x, y, size)) ..
    area(x - size * 0.42, y + size * 0.25, size * 0.84, size * 0.045 + 1.5, 2, "#FFFFFF", { opacity = 0.75 })
end

-- --- Foreground, out of focus

-- Both lower corners: x, ovals of leaves, flowers { x, y, size, turn }
local corners = {
  { -70, { { 0, -20, 130, 84 }, { 84, 14, 70, 46 } },
    { { 40, -70, 74, -10 }, { -30, -96, 60, 20 }, { 104, -16, 56, 30 } } },
  { 836, { { 0, -24, 130, 90 }, { -90, 14, 70, 46 } },
    { { -44, -82, 78, 16 }, { 30, -100, 60, -14 }, { -112, -14, 54, -20 } } },
}

-- Corner 1 is the left one; `flower` is an emoji.
function nature.corner(i, flower)
  local x, crown, flowers = table.unpack(corners[i])
  return blur(2.2, at(x, 1640, leaves(crown, "deep", 3, 24) .. each(flowers, function(one)
    return emoji(flower, one[1], one[2], one[3], { turn = one[4] })
  end)))
end

return nature
