-- The glasshouse: a dome between two wings, full of palms and cacti. Origin: centre of the threshold.
local colors = require "pictures/garden/colors"

-- --- Restored

local dome = "M-62 0V-128Q-60 -206 0 -214Q60 -206 62 -128V0Z"
local wings = "M-128 0V-84Q-128 -128 -92 -134Q-56 -128 -56 -84V0ZM56 0V-84Q56 -128 92 -134Q128 -128 128 -84V0Z"
local bars = "M-62 -128H62M-40 0V-188M-20 0V-208M20 0V-208M40 0V-188M-62 -66H-24M24 -66H62" ..
  "M-128 -84H-62M62 -84H128M-106 0V-130M-84 0V-132M106 0V-130M84 0V-132M-128 -42H-62M62 -42H128"

-- The plants inside, seen through the glass
local function inside()
  return leaves({ { -92, -52, 34, 44 }, { 92, -52, 34, 44 }, { 0, -86, 56, 86 } }, "deep", 7, 13) ..
    emoji("1f334", 0, -112, 116) .. emoji("1f334", -94, -62, 78) .. emoji("1fab4", 94, -66, 62) ..
    emoji("1f335", -36, -38, 50) .. emoji("1f33a", 40, -44, 40) .. emoji("1f335", 108, -28, 40) ..
    emoji("1f33a", -112, -28, 34) .. emoji("1f34a", 70, -30, 24)
end

local function frame(path, width)
  return line(path, "#D0A67E", width + 2.6) .. line(path, "#FFFDF4", width)
end

local function door()
  return flat("M-20 2V-60Q-18 -80 0 -82Q18 -80 20 -60V2Z", "#FFF9DC #BFEFF2 #7CCFE0") ..
    frame("M-20 2V-60Q-18 -80 0 -82Q18 -80 20 -60V2ZM0 2V-80M-20 -34H20", 4.6) ..
    ball(-5, -28, 3, 3, colors.brass) .. ball(5, -28, 3, 3, colors.brass) ..
    solid("M-32 0H32V10H-32Z", "#FFFFFF #F6E0BE #CFA57C", { depth = 4 })
end

local function new()
  local whole = wings .. dome
  return shadow(-16, 6, 156, 26, 0.55, 0.4) .. flat(whole, "#FFF6CC #DDF3DC #9FDDE0", "", { 0.9, 0, 0.2, 1 }) ..
    cut(whole, inside()) .. flat(whole, "#FFF3B8 #DDF8F4 #8FD9EA", 'opacity="0.16"') ..
    cut(dome, flat("M10 4L44 -220H70L30 4ZM-44 4L-12 -220H-2L-32 4Z", "#FFFFFF", 'opacity="0.3"')) ..
    frame(bars, 3.6) .. frame(whole, 6.4) ..
    solid("M-134 -16H134V6H-134Z", colors.stone, { depth = 6, shade = "#8A4F6E" }) .. door() ..
    each({ { 0, -212, 7 }, { -92, -134, 5 }, { 92, -134, 5 } }, function(one)
      local x, y, r = table.unpack(one)
      return line(trace("M# #v-16", x, y), "#C98A1E", 3.4) .. ball(x, y - 18, r, r, colors.brass)
    end) .. emoji("1fab4", -50, -8, 46) .. emoji("1fab4", 52, -8, 46) ..
    leaves({ { -112, 4, 24, 11 }, { 112, 4, 24, 11 } }, "green", 5, 8) .. steps(8, function(i)
      return rose((i < 4 and -132 or 94) + i % 4 * 12, 0 - i % 2 * 6, 5, i % 3 == 0)
    end)
end

-- --- Old: only the lower part is left, with broken panes

local function old()
  local rest = "M-120 0V-76Q-118 -104 -92 -112L-66 -96V0ZM-56 0V-132L-30 -158L-18 -150V0Z" ..
    "M18 0V-140L50 -126L56 -112V0ZM66 0V-86L92 -104L110 -88V0Z"
  local holes = "M-110 -60L-84 -92L-80 -50L-98 -34ZM-46 -30L-26 -96L-22 -40ZM26 -112L52 -84L36 -52Z" ..
    "M72 -20L98 -66L104 -28Z"
  local rusty = rest .. "M-120 -54H-66M-56 -66H-18M18 -66H56M66 -46H110M-92 0V-110M-38 0V-148M38 0V-130M88 0V-100"
  return shadow(-10, 6, 146, 22, 0.5, 0.4) .. flat(rest, "#B9C2B4 #8FA09A #6E7F7C", 'opacity="0.6"') ..
    cut(rest, flat(holes, "#46544E", 'opacity="0.75"')) .. line(rusty, "#5E5648", 6) .. line(rusty, "#8D8474", 3.8) ..
    solid("M-126 -14H126V4H-126Z", "#C2B9A2 #A1967F #7D725C", { depth = 5, shade = "#3E342E" }) ..
    leaves({ { -100, -16, 26, 22 }, { 46, -14, 32, 18 }, { -30, -8, 22, 14 } }, "old", 6, 10) ..
    each({ -116, -70, -10, 18, 84, 116 }, function(x, i) return weeds(x, 14, 0.7, i + 2) end) ..
    at(-8, 8, solid("M-34 -4H34V4H-34Z", "#A99A7E #85765C", { depth = 3 }), 1, -14) ..
    flat("M62 14L74 2L80 14ZM-64 14L-52 6L-48 16Z", "#DDEBE6 #A9C0BC")
end

return { old = old, new = new }
