-- Draws the frames, buttons and icons of templates/frames.lua, which contains their sizes, corners and shadows.
group{ "kit" }

local colors = require "pictures/kit/colors"
local CREAM, PAPER, WOOD, themes = colors.cream, colors.paper, colors.wood, colors.themes
local CORAL, BLUE, GREEN, GOLD = "#FF9A76 #F2653F", "#6FD3F7 #2E9FDB", themes.green.fill, "#FFE07A #FFB52E"

-- Panels
local function window(name, frame, light, shade, strength)
  panel{ name, 44, tall = 700, { fill = frame }, { 1.5, edge = light, line = 2.5, opacity = 0.75 },
    { 12, radius = 33, fill = shade, opacity = strength }, { 14, radius = 31, fill = CREAM } }
end
window("window", WOOD, "#FFD9A0", "#9A5626", 0.75)
for _, name in ipairs{ "violet", "teal" } do
  local theme = themes[name]
  window("window_" .. name, theme.frame, theme.light, theme.fold, 0.7)
  panel{ "band_" .. name, 22, tall = 150, { fill = theme.edge, opacity = 0.55 }, { down = 2, fill = theme.ground } }
end
panel{ "wood", 38, tall = 932, { fill = WOOD }, { 2, edge = "#FFD9A0", line = 3, opacity = 0.8 } }
panel{ "closeup", 30, { edge = "#B76C33", line = 18 }, { 2, edge = "#FFD9A0", line = 3, opacity = 0.8 },
  { 14, edge = "#8C4F22", line = 4 } }
panel{ "bed", 28, tall = 910, { fill = "#8C4F22 #A9682F" }, { down = 2, fill = "#A35F2C #C27C42" } }
panel{ "card", 26, tall = 200, { fill = CREAM, edge = "#E9C48F", line = 3 } }
panel{ "card_small", 22, tall = 142, { fill = CREAM, edge = "#E9C48F", line = 3 } }
panel{ "card_ready", 22, tall = 142, halo = "#C8F56B", { fill = CREAM, edge = "#6CC93C", line = 4 } }
panel{ "row", 20, tall = 110, { fill = PAPER, edge = "#EBCB9A", line = 2.5 } }
panel{ "row_best", 20, tall = 110, { fill = "#FFF9DC #FFEFAE", edge = "#FFB52E", line = 4 } }
panel{ "inset", 24, tall = 150, { fill = "#D9B680" }, { down = 2, fill = "#F3DFB6 #F8E8C6" } }
panel{ "bar", 26, { fill = CREAM, edge = "#E9C48F", line = 3 } }
panel{ "popup", 22, tall = 70, { fill = "#2C6E9B #1F5A83", edge = "#FFFFFF", line = 2.5 } }
panel{ "field", 18, { fill = "#D9B680" }, { down = 2, fill = "#FFFFFF #FFF9EA" }, { edge = "#E3C08B", line = 2.5 } }
panel{ "pill", 23, { fill = "#17567F #2A7FB0", opacity = 0.86 }, { edge = "#FFFFFF", line = 2.5, opacity = 0.55 } }
panel{ "energy_panel2", 23, { fill = themes.violet.dark, opacity = 0.9 },
  { edge = "#FFFFFF", line = 2.5, opacity = 0.55 } }
panel{ "btn_energy_x1_normal", 18, { fill = CREAM, edge = "#E9C48F", line = 3 } }
panel{ "btn_energy_x2_normal", 18, { fill = themes.violet.fill, edge = themes.violet.edge, line = 3 },
  { 5, high = 0.28, radius = 12, fill = "#FFFFFF", opacity = 0.27 } }
panel{ "tab", 18, { fill = "#E8CB98 #DDBB82" }, { down = 2, fill = "#EFD9AC #E8CB98" } }
panel{ "tab_on", 18, { fill = CREAM, edge = "#E9C48F", line = 3 } }
mark{ "shade", area(0, 0, 8, 8, 0, "#2B1A0C", { opacity = 0.62 }) }
mark{ "white", area(0, 0, 8, 8, 0, "#FFFFFF") }

-- Buttons and tags
for name, color in sorted{
  green = themes.green, blue = themes.blue, coral = themes.coral,
  gold = { fill = "#FFE07A #FFC94F #FFB52E", edge = "#DB8F1B" }, cream = { fill = CREAM, edge = "#E9C48F" },
  off = { fill = "#DAD3C6 #C6BDAE #B5AB9A", edge = "#978C79" },
} do
  local fill, dark = color.fill, color.edge
  local shine = name == "cream" and 0.6 or 0.27
  panel{ "btn_" .. name, 22, { fill = fill, edge = dark, line = 3 },
    { 6, high = 0.28, radius = 14, fill = "#FFFFFF", opacity = shine } }
  panel{ "btn_" .. name .. "_small", 16, { fill = fill, edge = dark, line = 2.5 },
    { 5, high = 0.28, radius = 10, fill = "#FFFFFF", opacity = shine } }
  if frames["tag_" .. name] then panel{ "tag_" .. name, 15, { fill = fill } } end
end
panel{ "gear", 16, { fill = CREAM, edge = "#E9C48F", line = 3 } }
panel{ "nav", 26, { fill = CREAM, edge = "#E9C48F", line = 3 } }
panel{ "nav_home", 28, { fill = GOLD, edge = "#E89A22", line = 3 } }
panel{ "badge", 16, { fill = "#FFFFFF" }, { 3, fill = "#F9614F #F2452F" } }
mark{ "close", under = disc(30, 30, 29, "#3B2412"),
  disc(30, 30, 29, "#FFFFFF") .. disc(30, 30, 25, CORAL) .. line("M21 21L39 39M39 21L21 39", "#FFFFFF", 7) }
mark{ "info", under = disc(20, 20, 19, "#3B2412"),
  disc(20, 20, 19, "#FFFFFF") .. disc(20, 20, 16, BLUE) .. disc(20, 12.5, 2.8, "#FFFFFF") ..
    line("M20 19V28", "#FFFFFF", 4.6) }
for name, color in sorted{ plus = { GREEN, "#3C8F25" }, plus_off = { "#DAD3C6 #B5AB9A", "#978C79" } } do
  mark{ name, under = area(0, 0, 36, 36, 12, "#3B2412"),
    area(0, 0, 36, 36, 12, color[1]) .. area(4.5, 4.5, 27, 10, 7, "#FFFFFF", { opacity = 0.25 }) ..
    edge(0, 0, 36, 36, 12, color[2], 2.5) .. line("M18 9.5V26.5M9.5 18H26.5", "#FFFFFF", 5) }
end

-- The title of a window: a band in front of its folded ends
for name, color in sorted{ ribbon = "blue", ribbon_violet = "violet", ribbon_teal = "teal", ribbon_gold = "gold" } do
  local theme = themes[color]
  mark{ name, shape("M3 20H46V86H0L15 53Z M197 20H154V86H200L185 53Z", theme.edge) ..
    shape("M32 75H50V86Z M168 75H150V86Z", theme.fold) ..
    area(32, 4, 136, 74, 14, "#3B2412", { blur = 2.5, opacity = 0.35 }) ..
    area(32, 1, 136, 74, 14, theme.fill) .. edge(32, 1, 136, 74, 14, theme.edge, 2.5) ..
    area(37.5, 6.5, 125, 19, 9, "#FFFFFF", { opacity = 0.27 }) }
end

-- Small parts
mark{ "level", under = disc(36, 36, 36, "#3B2412"), disc(36, 36, 36, "#FFFFFF") .. disc(36, 36, 28, BLUE) }
mark{ "level_ring", '<circle cx="36" cy="36" r="31" fill="none" stroke="#FFC93C" stroke-width="7"/>' }
panel{ "slot", 16, tall = 70, { fill = "#EED5A4 #F4DEB3", edge = "#DDB983", line = 1.5 } }
panel{ "slot_have", 16, tall = 70, { fill = "#DDF3B4", edge = "#A3D87A", line = 1.5 } }
mark{ "slot_next", area(0.5, 0.5, 69, 69, 16, "#F9EBCB") ..
  edge(0.5, 0.5, 69, 69, 16, "#D3B07C", 1.5, { more = 'stroke-dasharray="8 5"' }) }
panel{ "track", 13, { fill = "#A97B45" }, { down = 2, fill = "#D9B680 #E8CB98" } }
panel{ "fill", 10, { fill = "#9BE15A #5BBB34" }, { 3, high = 0.25, radius = 3, fill = "#FFFFFF", opacity = 0.35 } }
panel{ "toggle_on", 28, { fill = "#3C8F25" }, { down = 2, fill = "#5BBB34 #7FD34A" } }
panel{ "toggle_off", 28, { fill = "#A97B45" }, { down = 2, fill = "#CDB48C #DCC7A2" } }
for _, name in ipairs{ "knob", "toggle_knob" } do
  mark{ name, under = disc(24, 24, 23, "#3B2412"), disc(24, 24, 23, "#FFFFFF #F3E6CC") ..
    edge(1, 1, 46, 46, 23, "#E9C48F", 2.5) }
end
mark{ "tick", disc(14, 14, 14, "#FFFFFF") .. disc(14, 14, 11.2, "#7ED14A #4BAE2E") ..
  line("M8.6 14.5L12.5 18.3L19.5 10.2", "#FFFFFF", 3.8) }
mark{ "arrow", line("M3.5 13H25M16.5 4L25.5 13L16.5 22", "#D3A467", 5.5) }
mark{ "play", line("M6 6L20.5 15L6 24Z", "#1F6FA8", 8) ..
  shape("M6 6L20.5 15L6 24Z", "#FFFFFF", { more = 'stroke="#FFFFFF" stroke-width="3.5" stroke-linejoin="round"' }) }
mark{ "unknown", line("M13 19C13 5 37 5 37 19C37 30 25 29 25 40", "#CDA873", 7) .. disc(25, 52.5, 4.6, "#CDA873") }
do
  local dots = ""
  for i = 0, 7 do
    local angle = math.rad(45 * i)
    dots = dots .. disc(24 + 17 * math.sin(angle), 24 - 17 * math.cos(angle), 2.6 + 0.3 * i, "#FFFFFF",
      { opacity = 0.2 + 0.11 * i })
  end
  mark{ "spinner", dots }
end

-- The board. A cell is recessed into the bed: a dark upper rim
local function cell(name, rim, fill, light)
  mark{ name, area(0, 0, 96, 94, 17, rim) .. area(0, 2, 96, 92, 17, fill) .. (light or "") }
end
cell("cell", "#B98A50", "#F6E2B8 #FBEBC9")
cell("cell_gold", "#C9A24E", "#FFF0A8", glow(48, 50, 44, "#FFFAE0", 0.9))
cell("cell_now", "#E0A92E", "#FFD65C #FFCF4A")
cell("cell_plain", "#D9B680", "#F3DFB6 #EFD9AC")
mark{ "squares", area(100, 3, 96, 92, 17, "#CEA154 #D8AA5B", { opacity = 0.2 }) ..
  area(0, 103, 96, 92, 17, "#CEA154 #D8AA5B", { opacity = 0.2 }) }
mark{ "closed", parcel .. parcelTape .. parcelLines .. parcelSeal }
do
  local corners = "M6 30V21A15 15 0 0 1 21 6H31M69 6H79A15 15 0 0 1 94 21V30" ..
    "M94 70V79A15 15 0 0 1 79 94H69M31 94H21A15 15 0 0 1 6 79V70"
  mark{ "selection", line(corners, "#FFFFFF", 11) .. line(corners, "#FF9A2E", 5.5) }

  -- A web of eight threads and two rings that sag between them
  local threads, rings = "", ""
  local function at(angle, radius)
    return number(48 + math.sin(angle) * radius) .. " " .. number(48 + math.cos(angle) * radius)
  end
  for i = 0, 7 do
    local a, b = math.rad(45 * i), math.rad(45 * (i + 1))
    threads = threads .. "M48 48L" .. at(a, 70)
    for _, radius in ipairs{ 19, 41 } do
      rings = rings .. "M" .. at(a, radius) .. "Q" .. at((a + b) / 2, radius * 0.78) .. " " .. at(b, radius)
    end
  end
  mark{ "web", '<clipPath id="c"><rect y="2" width="96" height="92" rx="17"/></clipPath><g clip-path="url(#c)">' ..
    area(0, 2, 96, 92, 17, "#8A5A2C", { opacity = 0.07 }) ..
    line(threads .. rings, "#8A5A2C", 1.9, { opacity = 0.16, more = 'transform="translate(0.6 1.4)"' }) ..
    line(threads .. rings, "#FFFFFF", 1.7, { opacity = 0.62 }) .. "</g>" }
end
mark{ "emitter_timer_back", disc(15, 15, 15, "#FFFFFF") .. disc(15, 15, 12, "#9A6536") }
mark{ "emitter_timer", disc(15, 15, 12, "#7ED14A #4BAE2E") }
mark{ "bubble_timer_back", disc(15, 15, 15, "#FFFFFF") .. disc(15, 15, 12, "#2F6E8E") }
mark{ "bubble_timer", disc(15, 15, 12, "#8FDDF5 #45A9D3") }
mark{ "bubble", disc(45, 45, 45, "#BFE6F2 #A9DCE4", { opacity = 0.42 }) ..
  edge(0, 0, 90, 90, 45, "#FFFFFF", 3, { opacity = 0.95 }) ..
  line("M15 38A32 32 0 0 1 38 15", "#FFFFFF", 6, { opacity = 0.85 }) }
mark{ "ground", '<g transform="translate(34 9) scale(1 0.265)">' .. glow(0, 0, 34, "#5A3414", 0.46) .. "</g>" }

-- For effects: white, to be tinted
mark{ "glow", glow(64, 64, 64, "#FFFFFF", 1) }
mark{ "dot", disc(8, 8, 7.5, "#FFFFFF") }
mark{ "ring", '<circle cx="32" cy="32" r="28.5" fill="none" stroke="#FFFFFF" stroke-width="5"/>' }
mark{ "star",
  shape("M16 3L19.9 11.7L29.3 12.7L22.3 19L24.3 28.2L16 23.5L7.7 28.2L9.7 19L2.7 12.7L12.1 11.7Z",
  "#FFFFFF", { more = 'stroke="#FFFFFF" stroke-width="2.5" stroke-linejoin="round"' }) }
mark{ "spark", shape("M12 0Q13.2 10.8 24 12Q13.2 13.2 12 24Q10.8 13.2 0 12Q10.8 10.8 12 0Z", "#FFFFFF") }
mark{ "puff", disc(17, 28, 11, "#FFFFFF", { blur = 2 }) .. disc(30, 29, 10, "#FFFFFF", { blur = 2 }) ..
  disc(24, 20, 11, "#FFFFFF", { blur = 2 }) }
mark{ "leaf", shape("M1 12C5 2 15 0 23 4C20 13 10 18 1 12Z", "#FFFFFF") }
do
  local rays = ""
  for i = 0, 11 do
    local a, b = math.rad(30 * i), math.rad(30 * i + 13)
    rays = rays .. string.format("M128 128L%s %sL%s %sZ", number(128 + 127 * math.sin(a)),
      number(128 + 127 * math.cos(a)),
      number(128 + 127 * math.sin(b)), number(128 + 127 * math.cos(b)))
  end
  mark{ "rays", '<mask id="m">' .. glow(128, 128, 128, "#FFFFFF", 1) .. '</mask><g mask="url(#m)">' ..
    shape(rays, "#FFFFFF") .. "</g>" }
end
