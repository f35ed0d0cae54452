-- The Blossom Festival, the event of the golden pass: the pictures of its windows.
local feast = require "pictures/festival/feast"
local help = require "pictures/festival/help"
local ticket = require "pictures/festival/ticket"

local function draw(name, w, h, picture, scale)
  begin()
  mark{ name, w = w, h = h, scale = scale, picture }
end

-- Adds rounded corners and a light border, for the banner of a window.
local function banner(picture)
  local form = "M24 0H640A24 24 0 0 1 664 24V276A24 24 0 0 1 640 300H24A24 24 0 0 1 0 276V24A24 24 0 0 1 24 0Z"
  return cut(form, picture) .. edge(0, 0, 664, 300, 24, "#FFFFFF", 3, { opacity = 0.5 })
end

-- The background of the pass: the upper part of the screen, and what continues below it
group{ "golden_pass_win", quality = 90 }
draw("scenery", 1152, 700, at(192, 0, feast.scenery()), 1.25)
draw("sides", 1152, 1000, at(192, 0, feast.sides()), 0.75)

group{ "golden_pass_intro_win", quality = 92 }
draw("event_image", 664, 300, banner(feast.guests()))

group{ "golden_pass_finished_win", quality = 92 }
draw("event_image", 664, 300, banner(feast.over()))

-- The pass itself: a golden ticket among blossoms.
local function goldenTicket()
  local function blossoms(list)
    return each(list, function(one) return emoji("1f338", one[1], one[2], one[3], { turn = one[4] }) end)
  end
  return blossoms{ { 66, 70, 96, -20 }, { 496, 60, 84, 14 }, { 520, 236, 74, 40 }, { 150, 32, 56, 30 } } ..
    at(280, 164, ticket.draw(emoji("1f338", 0, 0, 136)), 1.06, -5) ..
    blossoms{ { 62, 258, 104, 12 }, { 128, 290, 62, -30 }, { 466, 278, 92, -14 }, { 536, 140, 50, 0 } }
end

group{ "golden_pass_purchase_win", quality = 92 }
draw("golden_ticket", 560, 320, goldenTicket())

group{ "golden_pass_help_win", quality = 92 }
draw("step_1", 300, 200, help.wish())
draw("step_2", 300, 200, help.prize())
draw("step_3", 300, 200, help.pass())
