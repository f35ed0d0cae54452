-- Awards of the tournaments: rosettes, a sheaf of corn, chests by rank. Each is drawn around its centre or its foot.
local cos, sin, pi = math.cos, math.sin, math.pi

local awards = {}

-- --- Rosettes

-- Colours of ribbon and button, by rank or tournament
awards.colors = {
  teal = { ribbon = "#C9FFF4 #5FDCC8 #1FA796 #0B5F57", button = "#FFFBE0 #FFE07A #F2A21F", dark = "#0B554E" },
  gold = { ribbon = "#FFF8C8 #FFD955 #F0A023 #B5640F", button = "#FFFFFF #FFF3C4 #F5C860", dark = "#7A3A08" },
  silver = { ribbon = "#FFFFFF #DCE6F2 #A3B4CC #66789A", button = "#FFFFFF #F1F5FB #BCC9DC", dark = "#3D4C6B" },
  bronze = { ribbon = "#FFE3CC #F2A878 #C76E3C #853A18", button = "#FFF6EE #FFDCC2 #E59A68", dark = "#6B2A0E" },
}

-- Folds of ribbon around a centre; those that face the upper right are bright.
local function folds(look, count, inner, outer)
  return steps(count, function(i)
    local a, b = 2 * pi * i / count, 2 * pi * (i + 1) / count
    local middle, r = (a + b) / 2, outer * sin(pi / count)
    local light = 0.42 - 0.3 * cos(middle + pi / 4) + (i % 2 == 0 and 0.12 or -0.08)
    local form = trace("M# #L# #A# # 0 0 1 # #L# #Z", inner * cos(a), inner * sin(a), outer * cos(a), outer * sin(a), r, r,
      outer * cos(b), outer * sin(b), inner * cos(b), inner * sin(b))
    return flat(form, tone(look.ribbon, light))
  end)
end

local function tail(look, side)
  local form = "M8 18L42 70L26 69L19 84L-8 36Z"
  return at(0, 0, solid(form, look.ribbon, { depth = 6, shade = look.dark, way = { 0.3, 0, 0.6, 1 } }), { side, 1 })
end

-- A rosette, 104 wide around its centre, 136 high with its tails. `inside` is drawn on its button, which is 60 wide. A
-- small rosette has fewer folds.
function awards.rosette(color, inside, isSmall)
  local look = awards.colors[color]
  return tail(look, -1) .. tail(look, 1) .. blur(3, disc(-1, 5, 47, look.dark), 0.45) ..
    folds(look, isSmall and 13 or 22, 10, isSmall and 45 or 47) .. (isSmall and "" or folds(look, 16, 8, 37)) ..
    blur(2, disc(-1, 3, 31, look.dark), 0.5) ..
    ball(0, 0, 30, 30, look.button) .. line(circle(0, 0, 29), "#FFFFFF", 2, { opacity = 0.75 }) .. (inside or "")
end

-- A slice of a tree trunk, 160 wide, for ranks without a rosette
function awards.disc()
  return blur(5, disc(-2, 8, 76, "#3B2412"), 0.4) .. ball(0, 0, 80, 80, "#D98F4C #A9612F #6E3A18") ..
    ball(0, 0, 70, 70, "#FFE3B4 #F0BF80 #CE8F4E") .. each({ 60, 46, 32, 17 }, function(r, i)
      return line(pebble(1, 1, r, r, 0.03, i), "#A9612F", 2.4, { opacity = 0.3 })
    end) .. leaves({ { -40, 56, 18, 11 }, { 40, 56, 18, 11 }, { 0, 68, 30, 9 } }, "green", 3, 7) ..
    each({ { -46, 52 }, { 46, 53 }, { -16, 64 }, { 17, 65 } },
      function(p, i) return daisy(p[1], p[2], 1.3, wildColor(i)) end)
end

-- A flower for the button of a rosette, recognisable at any size
function awards.flower()
  return petals(0, 1, 12.5, 12.5, 10, "#C2335F") .. petals(0, 0, 12, 12, 9.4, "#FF7FA9") ..
    disc(0, 0, 8.4, "#B5640F") .. disc(0, -1, 7.4, "#FFF3A8 #FFC63F")
end

-- --- Bows and corn

-- Two loops and a knot, 74 wide
function awards.bow(y, fill)
  return each({ -1, 1 }, function(side)
    return solid(trace("M# #Q# # # #Q# # # #Z", side * 2, y - 2, side * 36, y - 24, side * 37, y, side * 33, y + 15,
      side * 2, y + 2), fill, { depth = 5 })
  end) .. ball(0, y, 8, 8, fill)
end

-- An ear of corn, 70 long, with its lower end at (0, 0)
local function ear()
  local grain = "#FFF0A0 #FFC02E #D9780F"
  return line("M0 0V-60M-3 -30L-13 -66M3 -30L13 -66M0 -40V-76", "#E39A1E", 2.4) .. steps(5, function(i)
    return each({ -1, 1 }, function(side)
      return at(side * 6, -8 - i * 10, ball(0, 0, 5.6, 9, grain), 1, side * 26)
    end)
  end) .. ball(0, -60, 5, 9, grain)
end

-- A tied sheaf, 170 high, with its foot at (0, 0). A small one has fewer and larger ears.
function awards.sheaf(isSmall)
  local side, wide, size = isSmall and 3 or 5, isSmall and 12 or 8.4, isSmall and 1.2 or 1
  local straws = steps(11, function(i)
    local x = (i - 5) * 7
    return trace("M# 0Q# -40 # -66Q# -84 # -108", x, x * 0.5, x * 0.34, x * 0.5, x * 1.25)
  end)
  local function ears(lean) return at(lean * wide, lean * lean * wide * 0.2 - 100, ear(), size, lean * wide) end
  return line(straws, "#A85F12", 9) .. line(straws, "#F8BE44", 5.5) .. each(side, function(i)
    local lean = side + 1 - i
    return ears(-lean) .. ears(lean)
  end) .. ears(0) .. solid("M-25 -74Q0 -64 25 -74V-56Q0 -46 -25 -56Z", "#FF9A76 #F2653F #B93A18", { depth = 5 }) ..
    awards.bow(-61, "#FFB08C #F2653F #C9431F")
end

-- --- Chests, 100 wide, with their foot at (0, 0)

local chests = {
  { body = "#FFF3A8 #FFC93C #E08A14", trim = "#FFFCE0 #FFE58A #F2A21F", gem = "#FFB3C4 #F0386B #A3123F",
    dark = "#8A4208" },
  { body = "#F4F8FF #B9C9E2 #7488AC", trim = "#FFFFFF #E6EEF9 #A9B9D3", gem = "#BDEBFF #2E9FDB #125A94",
    dark = "#2F3E60" },
  { body = "#FFC4A8 #EC7F55 #A83F22", trim = "#FFF0E6 #FFC4A0 #E08A5C", gem = "#D8FF9A #5BBB34 #23701C",
    dark = "#5E220A" },
  { body = "#FFE6B0 #F0B868 #B06C2C", trim = "#D99B5C #A8683A #6E3F1A", gem = "#FFF0A8 #FFC93C #B5740E",
    dark = "#5A2E10" },
}

local function crown()
  return solid("M-21 -84L-26 -106L-11 -97L0 -112L11 -97L26 -106L21 -84Q0 -79 -21 -84Z", "#FFFCE0 #FFD955 #E08A14",
    { depth = 5, shade = "#8A4208" }) .. each({ { -26, -107 }, { 0, -113 }, { 26, -107 } }, function(p)
    return ball(p[1], p[2], 4.4, 4.4, "#FFB3C4 #F0386B #A3123F")
  end)
end

function awards.chest(rank)
  local look = chests[rank]
  local function wood(path, depth) return solid(path, look.body, { depth = depth, shade = look.dark, dark = 0.55 }) end
  local function metal(path, x, y)
    return behind(path, look.dark, x or 0, y or 2.5, ' opacity="0.55"') .. flat(path, look.trim, "", fromAbove)
  end
  local function strap(side)
    local outer, inner = side * 33, side * 20
    local gleam = trace("M# -78Q# -62 # -50V-4", side * 15 + 2, side * 26 + 2, side * 27 + 2)
    local form = trace("M# -81Q# -64 # -40V-1H#V-40Q# -62 # -81Z", side * 19, outer, outer, inner, inner, side * 11)
    return metal(form, -1.5, 1) .. line(gleam, "#FFFFFF", 2.6, { opacity = 0.55 })
  end
  return oval(0, -1, 104, 14, "#3B2412", { blur = 3, opacity = 0.4 }) ..
    wood("M-47 -40H47L43 -5Q42 0 37 0H-37Q-42 0 -43 -5Z", 9) ..
    wood("M-49 -40V-52Q-48 -82 -20 -82H20Q48 -82 49 -52V-40Z", 11) .. strap(-1) .. strap(1) ..
    metal("M-50 -47H50Q53 -47 53 -44V-37Q53 -34 50 -34H-50Q-53 -34 -53 -37V-44Q-53 -47 -50 -47Z") ..
    line("M-48 -44H48", "#FFFFFF", 2.6, { opacity = 0.6 }) ..
    metal("M-16 -54H16V-31Q16 -20 0 -15Q-16 -20 -16 -31Z") .. disc(0, -36, 10.5, look.dark, { opacity = 0.5 }) ..
    ball(0, -37, 9.5, 10, look.gem) .. disc(3, -41, 2.8, "#FFFFFF", { opacity = 0.9 }) .. (rank == 1 and crown() or "")
end

-- A small sack with a bow
function awards.sack()
  return oval(0, -1, 90, 13, "#3B2412", { blur = 3, opacity = 0.4 }) ..
    solid("M-20 -58Q-32 -80 -24 -86Q-10 -78 0 -88Q10 -78 24 -86Q32 -80 20 -58Z", "#FFF0CF #E6BC80 #A8703A",
      { depth = 6 }) ..
    solid("M-20 -60H20Q46 -34 42 -12Q40 0 24 0H-24Q-40 0 -42 -12Q-46 -34 -20 -60Z", "#FFEBC4 #E3B777 #A8703A",
      { depth = 10 }) ..
    awards.bow(-58, "#FFB3C4 #EE4A6E #A81C44")
end

return awards
