-- Items of the mine for which there is no emoji. Each is 96 x 96, like the items of the merge board, centred at (0, 0),
-- lit from the upper right.
local gems = require "pictures/mine/gems"
local rock = require "pictures/mine/rock"
local tools = require "pictures/mine/tools"

local relics = {}

local stone = { rock = "#5B4F8E #7B6EA8 #A293BE #CDB6C6 #F0D8C4", foot = "#4D4381" }

-- Crystals on a piece of rock: { x, y, width, height, turn, colour } each
local function onRock(list, rx)
  return at(0, 1, rock.boulder(0, 28, rx, rx * 0.36, stone, 5, 9) .. gems.group(list), 0.92)
end
function relics.splinter() return onRock({ { 1, 28, 25, 66, 7, "violet" } }, 21) end
function relics.twins()
  return onRock({ { -11, 28, 24, 56, -15, "violet" }, { 12, 29, 26, 70, 9, "pink" } }, 30)
end
function relics.cluster()
  return gems.light(0, 0, 46, 42, "violet", 0.5) .. onRock({ { -27, 26, 19, 42, -34, "blue" },
    { 27, 26, 19, 44, 32, "teal" }, { -13, 28, 23, 66, -14, "violet" }, { 15, 28, 23, 60, 14, "pink" },
    { 1, 32, 25, 78, 1, "violet" }, { -20, 34, 14, 26, -20, "pink" }, { 19, 34, 14, 26, 18, "blue" } }, 37)
end

-- A stone in a golden setting on a chain
function relics.pendant()
  local chain = "M0 8C-44 -2 -40 -42 0 -42C40 -42 44 -2 0 8"
  local stone = "M0 4L21 13L24 28L0 44L-24 28L-21 13Z"
  return at(0, -2, line(chain, "#A8610F", 7.4) .. line(chain, "#FFCB4F", 5.4) ..
    line(chain, "#FFF6C8", 3, { more = 'stroke-dasharray="0.5 7"' }) ..
    tools.form("M0 -3Q28 2 31 27Q24 46 0 50Q-24 46 -31 27Q-28 2 0 -3Z", "gold", 5) ..
    flat(stone, "#F6DBFF #B168F2 #6A2FC0") .. flat("M0 4L21 13L10 18L-10 18L-21 13Z", "#FFFFFF #E9C4FF") ..
    flat("M-10 18L10 18L0 44Z", "#D6A0FF #8B4BE0") .. flat("M10 18L21 13L24 28L0 44Z", "#9A55E8 #5B2BAA") ..
    disc(11, 11, 2.6, "#FFFFFF") .. tools.form(circle(0, -4, 6), "gold", 2), 0.92)
end

-- A fossil shell in a stone: ribs along a spiral, from its opening to its centre
function relics.ammonite()
  local sand = { rock = "#A8623E #C98554 #E3AC76 #F6D2A0 #FFF0CE", foot = "#8A4F30" }
  return rock.boulder(0, 0, 39, 37, sand, 11, 9) .. at(2, -3, steps(76, function(i)
    local angle, size = 1 - i * 0.26, math.exp(-i * 0.03)
    return ball(22 * size * math.cos(angle), 22 * size * math.sin(angle), 10.5 * size, 10.5 * size,
      i % 2 == 0 and "#F4FBFF #A9D3E6 #5E8FB4 #33597F" or "#CFE8F2 #7FB2CE #44739B #274A70")
  end) .. ball(0, 0, 2.6, 2.6, "#F4FBFF #5E8FB4"))
end

-- A message in a bottle
function relics.bottle()
  local glass = "M-9 -42H9V-24Q10 -17 17 -11Q22 -6 22 2V34Q22 42 14 42H-14Q-22 42 -22 34V2Q-22 -6 -17 -11" ..
    "Q-10 -17 -9 -24Z"
  return at(0, 2, flat(glass, "#E6FFF4 #9BE8D0 #4DB8A6", 'opacity="0.8"') .. cut(glass,
    at(1, 14, tools.form(tools.box(-10, -26, 21, 48, 6), "cream", 4) ..
      line("M-5 -16H6M-5 -8H6M-5 0H3", "#B98A5A", 2.4) ..
      area(-11, 1, 23, 7, 2, "#F9614F #C9341C"), 1, 7)) ..
    rounding(glass, { depth = 7, shade = "#0F5A58", dark = 0.5, bright = 0.9 }) ..
    line("M15 4V28", "#FFFFFF", 4, { opacity = 0.85 }) .. line("M-15 0V10", "#FFFFFF", 3, { opacity = 0.6 }) ..
    tools.plate(-11, -27, 22, 6, "teal", 3) .. tools.plate(-7.5, -48, 15, 14, "wood", 4), 0.96, 24)
end

-- A treasure map
function relics.map()
  local sheet = "M-40 -26Q-26 -34 -13 -28Q0 -22 13 -29Q27 -36 41 -27L38 28Q26 22 13 28Q0 35 -13 29Q-27 23 -39 31Z"
  return at(0, 0, behind(sheet, "#8A4F24", -1, 4) .. solid(sheet, "#FFF6D8 #F9DFA6 #E2AF6A",
    { depth = 7, shade = "#A8612A",
      inside = flat("M-13 -40V40H-42V-40Z M13 -40V40H42V-40Z", "#B9742E", 'opacity="0.13"') ..
      flat(pebble(-22, -10, 11, 8, 0.2, 4), "#9BD86A #5DB24A") ..
      flat(pebble(20, 14, 13, 8, 0.2, 9), "#9BD86A #5DB24A") ..
      line("M-24 6Q-20 20 -6 16Q6 11 4 0Q4 -14 18 -13", "#E5492A", 3.6, { more = 'stroke-dasharray="5 6.5"' }) ..
      line("M18 -20L30 -8M30 -20L18 -8", "#E5492A", 5) }), 1, -5)
end

-- A ship's wheel
function relics.wheel()
  local handles = steps(8, function(i)
    local bar = tools.plate(-3.6, -46, 7.2, 18, "wood", 3.5) .. area(-2.4, -28, 4.8, 24, 2, "#E9AE6C #A8622E")
    return at(0, 0, bar, 1, i * 45)
  end)
  return behind(circle(0, 0, 28), "#4A2410", -1, 3, ' opacity="0.3"') .. handles ..
    '<circle r="26" fill="none" stroke="#7A4020" stroke-width="12"/><circle r="26.4" fill="none" stroke="#D08A4A" ' ..
    'stroke-width="9.6"/><circle r="28.6" fill="none" stroke="#F6C88C" stroke-width="2.4"/>' ..
    steps(8, function(i)
      local angle = math.rad(i * 45)
      return disc(26 * math.sin(angle), -26 * math.cos(angle), 2.7, "#FFF0C8 #F0A02A")
    end) .. tools.form(circle(0, 0, 11), "gold", 4) .. ball(0, 0, 5, 5, "#FF9A76 #EE6A45 #B53D24")
end

return relics
