-- A ship in a bottle
local gold = require "pictures/trophies/gold"

local glass = "M-92 -98H42Q62 -98 72 -78L108 -72V-40L72 -34Q62 -14 42 -14H-92Q-108 -14 -108 -30V-82Q-108 -98 -92 -98Z"

local function sea()
  local wave = "M-120 -42Q-90 -49 -60 -42Q-30 -35 0 -42Q30 -49 60 -42Q90 -35 120 -42"
  return cut(glass, flat("M-120 -52Q-90 -60 -60 -52Q-30 -44 0 -52Q30 -60 60 -52Q90 -44 120 -52V0H-120Z",
    "#5CD2E2 #2496C4", "", fromAbove) .. emoji("26f5", -18, -62, 74) ..
    flat(wave .. "V0H-120Z", "#7BE0DC #38B4D6", "", fromAbove) .. line(wave, "#FFFFFF", 3, { opacity = 0.8 }))
end

return function()
  return solid("M-78 0L-66 -22H-40L-34 0ZM22 0L28 -22H54L66 0Z", "#E0A063 #B9763F #7A4522", { depth = 5 }) ..
    area(-86, -6, 164, 12, 6, "#E9A865 #9A5A2C") .. flat(glass, "#DDF6FF #A9E2F6 #7CC8EA", 'opacity="0.55"') ..
    sea() .. line(glass, "#FFFFFF", 4, { opacity = 0.95 }) .. line("M-86 -86H20M34 -86H42", "#FFFFFF", 8,
      { opacity = 0.75 }) ..
    solid("M104 -76H128Q134 -76 134 -70V-42Q134 -36 128 -36H104Z", "#E9B57A #C98A4A #8C5526", { depth = 5 }) ..
    line("M72 -78V-34", "#FFC94F", 7) .. gold.shine{ { -78, -84, 1 } }
end
