-- Water lilies, and the animals among them.
local ground = require "pictures/lake/ground"
local water = require "pictures/lake/water"

local lilies = {}

-- A round leaf with a notch
local pad = "M0 0L28 -5A31 12 0 1 0 24 8Z"

function lilies.new()
  local pads = { { 530, 966, 0.9 }, { 576, 984, 1.25 }, { 638, 966, 1 }, { 560, 1024, 1.2 }, { 618, 1040, 1.5 },
    { 686, 1020, 1.25 }, { 518, 1000, 0.8 }, { 728, 976, 0.9 }, { 660, 1076, 1.2 }, { 560, 1066, 0.8 } }
  local function flamingo(x, y, size)
    return oval(x, y + size * 0.48, size * 0.67, size * 0.13, "#146A84", { opacity = 0.4 }) ..
      emoji("1f9a9", x, y, size)
  end
  return within(water.lilies(0), 6, water.draw()) .. each(pads, function(one)
      return at(one[1], one[2], oval(-3, 5, 62, 23, "#146A84", { opacity = 0.4 }) ..
        flat(pad, "#C2EE7A #83CC5C #4AA552") ..
        line("M0 0L-22 -5M0 0L-18 6M0 0L2 10M0 0L4 -10", "#DDF7A6", 1.6, { opacity = 0.6 }), one[3])
    end) ..
    emoji("1fab7", 576, 970, 46) .. emoji("1fab7", 622, 1020, 62) .. emoji("1fab7", 680, 1004, 48) ..
    emoji("1fab7", 530, 954, 34) .. flamingo(742, 1014, 104) .. flamingo(694, 1054, 84) .. ground.reeds(492, 1126) ..
    ground.reeds(526, 1134, 0.8) .. ground.reeds(768, 1118)
end

function lilies.old()
  local pads = { { 566, 984, 1 }, { 626, 998, 1.2 }, { 676, 1024, 1 }, { 586, 1040, 1.2 }, { 646, 1058, 1 } }
  return spot(622, 1020, 146, 62, "#6C7A4E", 0.6, 0.4) .. each(pads, function(one)
    return at(one[1], one[2], oval(-2, 4, 56, 20, "#4E4A2C", { opacity = 0.4 }) .. flat(pad, "#C9B878 #A08F58 #7A6C44"),
      one[3])
  end) .. emoji("1f342", 616, 994, 26) .. emoji("1f342", 666, 1050, 26, { turn = 70 })
end


return lilies
