-- Pots and other containers for earth, water or vegetables. Origin of each: centre of its foot.
local colors = require "pictures/greenhouse/colors"

local pots = {}

local function standing(w) return spot(-w * 0.1, 0, w * 0.74, w * 0.17, "#4A2412", 0.55, 0.3) end

-- The rim of a pot, `w` wide and `h` high, with earth inside; `y` is its upper edge
local function rim(w, y, h, fill)
  local half, foot, under = w / 2, w * 0.45, y + h
  return solid(trace("M# #Q0 # # #V#L# #Q0 # # #L# #Z", -half, y, y - w * 0.1, half, y, under - 3, foot, under,
    under + w * 0.08, -foot, under, -half, under - 3), fill or colors.clayRim,
    { depth = w * 0.06, shade = "#8A3A20" }) .. oval(0, y, w * 0.9, w * 0.13, colors.soil)
end

-- A pot, of clay by default; `w` is its width at the rim
function pots.clay(w, h, fill, rimFill)
  local upper, lower, lip = w * 0.45, w * 0.33, h * 0.26
  return standing(w) ..
    solid(trace("M# #L# -5Q# 3 0 3Q# 3 # -5L# #Z", -upper, lip * 0.7 - h, -lower, -lower * 0.9, lower * 0.9, lower,
      upper, lip * 0.7 - h), fill or colors.clay, { depth = w * 0.09, shade = "#6E2412" }) ..
    blur(2, oval(0, lip + 2 - h, w * 0.86, 9, "#6E2412"), 0.4) .. rim(w, -h, lip, rimFill)
end

-- A pot with content: `plant` is drawn on the earth
function pots.with(x, y, w, h, plant, fill, rimFill)
  return at(x, y, pots.clay(w, h, fill, rimFill) .. at(0, 2 - h, plant))
end

-- An emoji of a plant in a pot, `size` high
function pots.flower(x, y, w, h, code, size, fill, rimFill)
  return pots.with(x, y, w, h, emoji(code, 0, -size * 0.4, size), fill, rimFill)
end

-- A stack of empty pots: of all but the lowest only the rims are visible
function pots.stack(x, y, w, count)
  local h, lip, rise = w * 0.78, w * 0.2, w * 0.25
  return at(x, y, pots.clay(w, h) .. steps(count - 1, function(i)
    local top = -h - (i + 1) * rise
    return flat(trace("M# #H#V#H#Z", -w * 0.43, top + lip, w * 0.43, top + rise + 3, -w * 0.43), "#C4633B") ..
      rim(w, top, lip)
  end))
end

local function hoop(y, half)
  return line(trace("M# #Q0 # # #", -half, y, y + 24, half, y), "#55656D", 11) ..
    line(trace("M# #Q0 # # #", 3 - half, y - 2, y + 22, half - 3, y - 2), "#A9B8BE", 3, { opacity = 0.8 })
end

-- A barrel full of rainwater
function pots.barrel()
  local body = "M-72 0Q-92 -80 -74 -164H74Q92 -80 72 0Q40 14 0 14Q-40 14 -72 0Z"
  local staves = "M-44 8Q-58 -80 -46 -160M-15 14Q-20 -80 -16 -160M15 14Q20 -80 16 -160M44 8Q58 -80 46 -160"
  return standing(190) .. solid(body, colors.wood, { depth = 16 }) .. line(staves, "#7A4320", 3, { opacity = 0.5 }) ..
    hoop(-32, 80) .. hoop(-130, 80) .. oval(0, -164, 148, 40, "#A9612F") ..
    oval(0, -162, 130, 31, "#2C8FB4 #6FCFE2") ..
    line("M-34 -160A34 8 0 0 0 34 -160M-16 -162A16 4 0 0 0 16 -162", "#FFFFFF", 2.5, { opacity = 0.7 })
end

-- A sack of earth
function pots.sack()
  local body = "M-62 0Q-76 -44 -58 -92Q-62 -112 -50 -118Q0 -108 50 -118Q62 -112 58 -92Q76 -44 62 0" ..
    "Q30 8 0 7Q-30 8 -62 0Z"
  return standing(150) .. solid(body, "#F6DFB4 #D9B078 #A8794A", { depth = 13 }) ..
    oval(0, -114, 96, 18, colors.soil) .. line("M-54 -92Q0 -78 54 -92", "#9C6630", 3, { opacity = 0.6 }) ..
    disc(0, -44, 25, "#8FD668 #4FA858") .. shape("M0 -62C15 -52 12 -36 0 -31C-12 -36 -15 -52 0 -62Z", "#F4FBD9") ..
    line("M0 -52V-28", "#4FA858", 2.6)
end

-- A crate of slats; its content is drawn between its back and its front
function pots.crate(inside)
  local function slat(y) return solid(trace("M-86 #H86V#H-86Z", y, y + 20), colors.wood, { depth = 4 }) end
  local function post(x)
    return solid(trace("M# -56h16V2h-16Z", x - 8), colors.wood, { depth = 4 }) .. disc(x, -38, 2.4, "#7A4320") ..
      disc(x, -13, 2.4, "#7A4320")
  end
  return standing(200) .. area(-82, -70, 164, 70, 6, "#6E3F26") .. inside .. slat(-48) .. slat(-23) .. post(-82) ..
    post(82)
end

return pots
