-- Large objects in the Sailors' Cave
local tools = require "pictures/mine/tools"
local form, beam, rivet = tools.form, tools.beam, tools.rivet

local things = {}

-- --- A sailor's chest

local function treasure()
  return spot(0, -20, 96, 58, "#FFE48A", 0.9) .. solid("M-72 8Q-62 -26 -22 -24Q6 -42 36 -26Q66 -22 72 8Z",
      "#FFF0A8 #FFC93C #D98A1E", { depth = 9, shade = "#8E4A0C" }) ..
    each({ { "1fa99", -44, -10, 34, -14 }, { "1fa99", -8, -22, 36, 8 }, { "1f48e", 26, -20, 44, 10 },
      { "1fa99", 54, -6, 30, 24 }, { "1f451", -34, -26, 44, -10 }, { "1f4ff", 6, -4, 40, 0 } }, function(one)
      return emoji(one[1], one[2], one[3], one[4], { turn = one[5] })
    end)
end

function things.sea_chest()
  local lid = "M-84 -22Q-84 -84 -52 -84H56Q86 -84 86 -22Q0 -40 -84 -22Z"
  local body = "M-90 4H90L84 76Q84 84 74 84H-74Q-84 84 -84 76Z"
  return tools.shadow(186) .. form(lid, "wood", 9, { dark = 0.6 }) ..
    flat("M-72 -22Q-72 -72 -46 -72H50Q74 -72 74 -22Q0 -38 -72 -22Z", "#4A2410 #7A4522") ..
    each({ -52, 52 }, function(x) return form(trace("M# -30V-84h16v52Z", x - 8), "gold", 4) end) .. treasure() ..
    form(body, "blue", 15, { inside = line("M-100 30H100M-100 56H100", "#0F3F70", 3.4, { opacity = 0.55 }) }) ..
    tools.plate(-96, -2, 192, 17, "gold", 7) .. form("M-62 14h18v70h-18Z", "gold", 4) ..
      form("M44 14h18v70h-18Z", "gold", 4) ..
    each({ { -53, 24 }, { -53, 72 }, { 53, 24 }, { 53, 72 } }, function(one) return rivet(one[1], one[2], 4) end) ..
    tools.plate(-20, 8, 40, 38, "gold", 9) .. disc(0, 23, 6, "#7A3F0C") .. line("M0 24V36", "#7A3F0C", 5) ..
    emoji("1f41a", -78, 74, 34) .. emoji("1f980", 74, 76, 36)
end

-- --- A barrel with a tap

local function staves() return line("M-58 -62Q-78 0 -58 62M-22 -66Q-32 0 -22 66M20 -66Q30 0 20 66M56 -62Q76 0 56 62",
    "#6A3A1C", 3.4, { opacity = 0.5 }) end

local function hoop(y, half, bend)
  local path = trace("M# #Q0 # # #", -half, y, y + bend, half, y)
  return line(path, "#3C4570", 13) .. line(path, "#8B97B8", 9) .. line(path, "#D6DDF0", 2.6, { opacity = 0.8 })
end

function things.barrel()
  local path = "M-58 -62Q0 -76 58 -62Q90 0 58 62Q0 76 -58 62Q-90 0 -58 -62Z"
  return tools.shadow(176) .. at(0, -6, form(path, "wood", 18, { inside = staves() }) ..
      oval(0, -64, 112, 24, "#7A4522") .. oval(0, -65, 100, 18, "#F6CF9A #C98A4C") .. hoop(-40, 68, 16) ..
      hoop(40, 68, 16) .. emoji("2693", -8, 4, 60)) .. tools.plate(22, 34, 38, 14, "gold", 6) ..
    form("M52 34h16v26h-16Z", "gold", 4) .. tools.plate(32, 20, 20, 10, "coral", 4) ..
      line("M42 28V36", "#7A3F0C", 6) ..
    flat("M60 62Q69 74 60 79Q51 74 60 62Z", "#EFFFFF #6FD8F0 #2A97C4") .. oval(58, 88, 62, 13, "#BDF3FF #4FC3E6") ..
    oval(64, 86, 24, 4, "#FFFFFF", { opacity = 0.8 }) .. emoji("1f41f", -70, 74, 44, { turn = 12 })
end

-- --- A stranded ship

local function sails()
  local stripe = "M-52 -92H92V-74H-52ZM-52 -52H96V-34H-52Z"
  return solid("M-40 -88Q-14 -52 -42 -14Q20 -26 74 -10Q62 -52 78 -92Q18 -78 -40 -88Z", "#FFFFFF #FFF3DA #D9BE98",
      { depth = 11, shade = "#7A5A4A", inside = shape(stripe, "#F2764A", { opacity = 0.9 }) }) ..
    rounding("M-40 -88Q-14 -52 -42 -14Q20 -26 74 -10Q62 -52 78 -92Q18 -78 -40 -88Z", { depth = 11 }) ..
    form("M86 -62Q106 -40 128 -14L84 -16Z", "cream", 7)
end

function things.wreck()
  local hull = "M-146 -24Q-120 4 -92 8H88Q118 2 142 -36L148 -28Q142 52 94 80H-84Q-128 66 -150 -16Z"
  return tools.shadow(280) .. beam(16, 20, 16, -104, 13, 2) .. beam(-50, -90, 88, -94, 9, 3) .. sails() ..
    form("M18 -104L48 -98L18 -90Z", "coral", 3) .. tools.rope("M-140 -22Q-70 -50 -40 -88", 3.5) ..
    form(hull, "wood", 18, { inside = line("M-160 28H160M-160 48H160M-160 66H160", "#6A3A1C", 3.4,
      { opacity = 0.5 }) }) .. line("M-146 -22Q-120 6 -92 10H88Q118 4 142 -34", "#7A3F0C", 11) ..
    line("M-146 -24Q-120 4 -92 8H88Q118 2 142 -36", "#FFCB4F", 7.5) ..
    solid(pebble(-48, 48, 30, 19, 0.28, 3, 9), "#3E1E14 #5A3018", { depth = 4, light = "#F2B878" }) ..
    emoji("1f419", -48, 46, 34) .. each({ 18, 58, 96 }, function(x)
      return disc(x, 34, 11, "#FFF0C8 #D98A1E") .. disc(x, 34, 7, "#BFF6FF #1B5C98")
    end) .. solid("M-150 84Q-90 62 -20 78Q60 66 150 86Q90 96 0 92Q-90 98 -150 84Z", "#FFF6DA #EFCF94", { depth = 5 }) ..
    emoji("1f99c", 132, -52, 44) .. emoji("1f33f", -128, 70, 34)
end

-- --- A net

function things.net()
  local frame = "M-80 -34Q0 -20 80 -34L78 30Q0 42 -78 30Z"
  local mesh = every(24, -150, 150, function(x) return trace("M# -50L# 60M# -50L# 60", x, x + 90, x, x - 90) end)
  return beam(-84, 42, -84, -44, 16, 12) .. beam(84, 42, 84, -44, 16, 8) ..
    cut(frame, line(mesh, "#2F6A78", 5, { more = 'transform="translate(-1 2)"' }) .. line(mesh, "#C9F2EC", 3)) ..
    tools.rope("M-84 -34Q0 -20 84 -34", 6) .. tools.rope("M-84 30Q0 42 84 30", 6) ..
    each({ -54, -18, 18, 54 }, function(x, i)
      return ball(x, -27 - math.abs(x) * 0.06, 10, 8,
        i % 2 == 0 and "#FF9A76 #EE6A45 #B53D24" or "#FFFFFF #F0E2C8 #BFA880")
    end) .. emoji("1f41f", -30, 10, 34, { turn = -12 }) .. emoji("1f41a", 40, 14, 28)
end

return things
