-- The fruit tree, by level: alone, with its first apples, and in a complete orchard.
local whole = emoji("1f333", 48, 48, 96)
local crown = at(-48, -74, cut("M0 0H96V73.8H0Z", whole))

-- The trunk, with its foot at (48, 90)
local function trunk(w, h)
  local half = w / 2
  return solid(trace("M# #V#Q# 90 # 90H#Q# 90 # #V#Z", 48 - half, 90 - h, 83, 47 - half, 46 - w, 50 + w, 49 + half,
    48 + half, 83, 90 - h), "#8A5B50 #6B4340 #4A2D30", { depth = 4 })
end

local function fruit(size, list)
  return each(list, function(one) return emoji(one[1], one[2], one[3], size) end)
end

return {
  whole,
  trunk(14, 30) .. at(48, 74, crown, { 1.18, 1 }) ..
    fruit(20, { { "1f34e", 48, 19 }, { "1f34e", 28, 36 }, { "1f34e", 67, 37 }, { "1f34e", 46, 48 }, { "1f34e", 22, 60 },
      { "1f34e", 72, 61 } }),
  trunk(20, 34) .. at(27, 77, crown, { 0.62, 0.78 }) .. at(69, 77, crown, { 0.62, 0.78 }) ..
    at(48, 73, crown, { 1, 1 }) ..
    fruit(23, { { "1f34a", 48, 17 }, { "1f34e", 31, 33 }, { "1f34b", 65, 33 }, { "1f351", 48, 45 }, { "1f34b", 17, 53 },
      { "1f34e", 79, 53 }, { "1f34a", 30, 65 }, { "1f350", 64, 64 } }),
}
