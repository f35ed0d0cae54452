-- Everything in front of the mine's board: the sign with the next reward, marks, and the selection frame.
local colors = require("pictures/mine/skins")[1]
local containers = require "pictures/treasure/containers"
local miner = require "pictures/finds/miner"
local rock = require "pictures/mine/rock"
local tools = require "pictures/mine/tools"

group{ "mine_screen", quality = 92 }

-- The sign hangs from a beam by two chains. The wooden part is 98 high.
local function sign()
  local function chain(x)
    return line(trace("M# -34V8", x), "#3B2412", 9, { opacity = 0.3, blur = 2 }) ..
      steps(5, function(i)
        return i % 2 == 0 and '<rect x="' .. x - 4.5 .. '" y="' .. i * 9 - 35 ..
          '" width="9" height="14" rx="4.5" fill="none" stroke="#A9A6C9" stroke-width="3.4"/>' or
          line(trace("M# #v8", x, i * 9 - 31), "#6E6A94", 4)
      end)
  end
  local grain = "M40 12H190M230 9H420M470 14H530M24 88H150M200 91H330M380 87H520"
  return chain(138) .. chain(446) .. area(0, 7, 556, 98, 28, "#1A1038", { blur = 6, opacity = 0.5 }) ..
    solid(tools.box(0, 0, 556, 98, 28), "#F6C486 #DB964F #AE6431", { depth = 7, shade = "#4A2410", way = fromAbove,
      inside = line(grain, "#7A4522", 2.4, { opacity = 0.35 }) }) ..
    area(18, 15, 520, 68, 20, "#8F5A2C") .. area(18, 18, 520, 65, 20, "#F0D3A0 #F9E4BC") ..
    each({ 138, 446 }, function(x) return tools.rivet(x, 8, 5) end)
end
begin() mark{ "sign", w = 556, h = 136, scale = 1.5, at(0, 36, sign()) }
begin() mark{ "chest", w = 100, h = 84, at(50, 80, containers.closedChest(), 0.42) }
begin() mark{ "miner", w = 128, h = 128, at(64, 66, miner.head()) }

-- The selection frame, for objects of any size
mark{ "selection", w = 100, h = 100, corners = { 40, 40, 40, 40 }, (function()
  local corners = "M6 30V21A15 15 0 0 1 21 6H31M69 6H79A15 15 0 0 1 94 21V30" ..
    "M94 70V79A15 15 0 0 1 79 94H69M31 94H21A15 15 0 0 1 6 79V70"
  return line(corners, "#FFFFFF", 11) .. line(corners, "#FF9A2E", 5.5)
end)() }

-- Remaining time: a bar below an item that rests or is being produced, with a clock at its beginning
panel{ "timer", 13, w = 48, h = 26, corners = { 15, 12, 15, 12 }, { fill = "#FFFFFF" },
  { 3, fill = "#3A2A6E #5A469C" } }
panel{ "timer_fill", 8, w = 24, h = 16, corners = { 9, 7, 9, 7 }, { fill = "#FFE58A #FFC93C #FF9F2E" },
  { 2.5, high = 0.3, radius = 2, fill = "#FFFFFF", opacity = 0.5 } }
mark{ "timer_clock", w = 38, h = 38, disc(19, 20.5, 18, "#2B1F52", { opacity = 0.35, blur = 1.2 }) ..
  disc(19, 19, 18, "#FFFFFF") ..
  disc(19, 19, 14.5, "#B99AF2 #7B50C8") .. line("M19 11V19.5L24.5 22.5", "#FFFFFF", 3.8) }

-- The entrance of the mine, for its card beside the orders
local function entrance()
  local inside = tools.box(0, 0, 108, 104, 17)
  return cut(inside, area(0, 0, 108, 104, 0, "#FFE9A8 #FFC560 #D98A4A") .. spot(54, 44, 44, 40, "#FFFDE8", 0.9) ..
    flat("M-4 76Q54 66 112 76V108H-4Z", "#F3C08C #B9744A", "", fromAbove) ..
    line("M46 72L30 106M62 72L78 106", "#6E6A94", 4.4) .. line("M43 80H65M38 90H70M33 101H75", "#8C4F24", 4.4) ..
    tools.beam(22, 88, 22, 20, 13, 3) .. tools.beam(86, 88, 86, 20, 13, 4) .. tools.beam(10, 22, 98, 22, 15, 5) ..
    tools.lamp(54, 46, 0.42, 40) ..
    rock.heap({ { 0, 96, 24 }, { 4, 62, 20 }, { -2, 28, 22 }, { 108, 94, 24 }, { 105, 58, 20 }, { 110, 26, 22 },
      { 20, 2, 24, 15 }, { 56, -3, 26, 14 }, { 90, 2, 24, 15 } }, colors, 6)) ..
    edge(0, 0, 108, 104, 17, "#FFFFFF", 2.5, { opacity = 0.55 })
end
begin() mark{ "entrance", w = 108, h = 104, entrance() }

-- Marks an item that contains more
mark{ "more", w = 36, h = 36, disc(18, 19.5, 17, "#3B2412", { opacity = 0.3, blur = 1.2 }) ..
  disc(18, 18, 17, "#FFFFFF") ..
  disc(18, 18, 14, "#CBA6F7 #8E5BD8") .. emoji("1f4e6", 18, 17.5, 25) }
