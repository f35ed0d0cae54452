-- Crystal Lake: a boat at the end of a jetty, with light that falls through the ceiling.
local canvas, cavern = require "pictures/garden/canvas", require "pictures/mine/cavern"
local colors, gems = require("pictures/mine/skins")[2], require "pictures/mine/gems"
local rock, tools = require "pictures/mine/rock", require "pictures/mine/tools"
local things, way = require "pictures/mine/things/lake", require "pictures/garden/way"

-- --- Light and water

local function waterfall(x, w)
  return flat(trace("M# 110H#L# 520H#Z", x - w * 0.4, x + w * 0.4, x + w * 0.66, x - w * 0.66),
    "#FFFFFF #BDF0F2 #FFFFFF", 'opacity="0.92"', fromAbove) .. line(trace("M# 130V500M# 160V510M# 120V480", x - w * 0.2,
      x, x + w * 0.24), "#5CC4DC", 5, { opacity = 0.6 }) .. spot(x, 512, w * 1.7, 36, "#FFFFFF", 0.95)
end

-- Several halls, each paler than the one in front, and light through a gap in the ceiling
local function view()
  local far = { rock = "#5FAFD0 #86CADF #AFE2EA #D3F4F2", foot = "#5AA6C6" }
  local middle = { rock = "#2F82B4 #4FA5CC #7CC4DA #B5E6EC", foot = "#2A76A6" }
  return rock.heap({ { 214, 420, 70, 120 }, { 560, 410, 74, 130 }, { 300, 470, 48, 70 }, { 476, 474, 46, 66 } }, far,
    5) .. gems.group({ { 330, 500, 26, 96, -8, "blue" }, { 446, 500, 28, 110, 8, "blue" },
      { 300, 506, 20, 60, -14, "violet" } },
      "blue") .. spot(384, 250, 250, 330, "#FFFFFF", 0.95, 0.1) .. waterfall(214, 50) .. waterfall(566, 42) ..
    rock.heap({ { 104, 460, 78, 120 }, { 670, 460, 80, 126 }, { 166, 512, 48, 36 }, { 604, 514, 48, 34 } }, middle,
      8) .. flat("M330 90H450L560 540H230Z", "#FFFFFF #E8FFFB", 'opacity="0.5"', fromAbove) ..
    flat("M360 90H420L474 540H318Z", "#FFFFFF", 'opacity="0.4"')
end

local function water()
  local chance = dice(8)
  return area(canvas.left, 516, canvas.w, 1120, 0, "#DDFBF4 #7FE0E6 #37B4DA #1F84C0 #17619E #12487E") ..
    spot(384, 640, 210, 260, "#FFFFFF", 0.6) .. each(120, function(i)
      local t = i / 120
      local w = chance(20, 48) * (0.5 + 1.9 * t)
      return area(chance(-150, 900), 524 + 1080 * t ^ 1.3, w, 2 + 3.4 * t, 2, "#FFFFFF",
        { opacity = chance(0.25, 0.6) * (1 - t * 0.5) })
    end)
end

-- --- The jetty

local planks = way.through{ { 400, 566, 40 }, { 392, 700, 54 }, { 350, 880, 76 }, { 330, 1080, 100 },
  { 366, 1330, 134 }, { 390, 1650, 172 } }

local function jetty()
  local posts = each({ 0.06, 0.24, 0.44, 0.64, 0.84 }, function(t)
    local x, y, half = planks:along(t)
    return each({ -1, 1 }, function(side)
      local px, w = x + side * (half + 6), half * 0.17
      return oval(px, y + half * 0.62, w * 2.6, w * 0.8, "#FFFFFF", { opacity = 0.6 }) ..
        tools.beam(px, y + half * 0.6, px, y - half * 0.5, w * 1.5, t * 20 // 1) ..
        ball(px, y - half * 0.5, w * 0.95, w * 0.55, "#FFFFFF #DDF5F0 #8FC4CE")
    end)
  end)
  local boards = steps(34, function(i)
    local x, y, half = planks:along((i / 33) ^ 0.9)
    return tools.beam(x - half, y, x + half, y, half * 0.27, i + 2)
  end)
  return blur(8, behind(planks:track(6), colors.shade, -16, 22), 0.5) .. flat(planks:track(-2), "#7A4522") .. boards ..
    posts
end

-- --- Objects in the water

-- Large crystals on a rock, with their reflection on the water
local function island(x, y, size, list, color)
  return at(x, y, spot(0, 14, 130, 26, "#FFFFFF", 0.7) .. oval(-8, 16, 190, 30, colors.shade,
    { opacity = 0.35, blur = 5 }) .. gems.light(0, -60, 150, 130, color, 0.5) .. gems.group(list, color) ..
    rock.heap({ { -60, 6, 34, 22 }, { 58, 8, 36, 22 }, { 0, 12, 44, 22 } }, colors, x // 1 % 50) ..
    line("M-100 24Q-50 34 0 30T100 24", "#FFFFFF", 4, { opacity = 0.8 }), size)
end

local large = { { -44, 4, 50, 150, -17 }, { 44, 6, 46, 130, 18, "pink" }, { 2, 8, 62, 214, -2 },
  { 66, 12, 28, 64, 32, "blue" } }
local wide = { { -50, 4, 46, 116, -22, "blue" }, { 44, 4, 52, 156, 14 }, { 0, 10, 58, 190, -3 },
  { -70, 12, 26, 60, -34 } }

local function inside()
  return island(176, 524, 1, large, "violet") .. island(620, 528, 1, wide, "teal") ..
    at(404, 480, things.boat(), 0.96) .. line("M276 548Q400 566 540 546", "#FFFFFF", 5, { opacity = 0.8 }) ..
    jetty() .. island(620, 800, 0.8, wide, "violet") .. island(126, 860, 0.86, large, "teal") ..
    emoji("1f420", 560, 960, 74, { turn = -24 }) .. oval(560, 1004, 90, 14, "#FFFFFF", { opacity = 0.6 }) ..
    rock.heap({ { 604, 1180, 66, 38 } }, colors, 9) .. emoji("1f9ad", 604, 1112, 118) ..
    island(136, 1250, 0.9, wide, "blue") .. island(636, 1440, 1, large, "teal") ..
    tools.lamp(300, 640, 0.9) .. tools.lamp(500, 1180, 1.4)
end

local function glitter()
  local chance = dice(21)
  return each(26, function() return spot(chance(150, 620), chance(180, 520), 10, 10, "#FFFFFF", chance(0.5, 0.95)) end)
end

local function dress(x, y, w, i)
  if i % 5 == 2 then return "" end
  return gems.cluster(x + w * 0.1, y + w * 0.2, w / 56, ({ "blue", "teal", "violet" })[i % 3 + 1])
end

return function()
  return cavern.draw(colors, { seed = 4, dress = dress, sky = "#9EDFEC #5DB9DA #3F9CCB", glow = "#E8FFFB",
    view = view(), ground = water(), inside = inside() .. glitter(), rays = 0.3, haze = 0.09 })
end
