-- The start of the game: its logo and mascot, and the pictures behind the progress bar.
local canvas = require "pictures/garden/canvas"
local duckling = require "pictures/title/duckling"
local letters = require "pictures/title/letters"
local pond = require "pictures/title/pond"
local lilies = require "pictures/title/lilies"
local boat = require "pictures/title/boat"
local troubles = require "pictures/title/troubles"

-- --- The start. These pictures are released when the first screen is loaded.

group{ "title", quality = 92 }

-- The logo, 600 wide and more: the duckling looks over the letters, the d has leaves, and there is a lily in the o.
begin()
mark{ "logo", w = 640, h = 340, at(52, 272, at(380, -122, duckling.draw(true), 0.8) ..
  at(662, -212, duckling.seedling(), 0.95, 10) .. letters.draw(15, 10) .. lilies.flower(239, -48, 34), 0.565) }

canvas.piece({ "pond", canvas.left, canvas.top, canvas.w, canvas.h, 1 }, pond)

begin()
mark{ "boat_back", w = 700, h = 90, scale = 1, at(350, 174, boat.back()) }
begin()
mark{ "boat", w = 740, h = 430, scale = 1.5, at(370, 340, boat.front()) }
begin()
boat.eachArm(function(name, svg) mark{ "arm_" .. name, w = 240, h = 220, scale = 1.5, svg } end)

-- --- Loading screens and spinners

group{ "loading", quality = 92 }

canvas.piece({ "calm", canvas.left, canvas.top, canvas.w, canvas.h, 0.5 }, lilies.water)

-- The logo without pictures, legible down to a width of 120.
begin()
mark{ "logo_small", w = 240, h = 108,
  at(22, 88, at(662, -204, duckling.seedling(), 1.15, 10) .. letters.draw(20, 13), 0.208) }

-- The progress bar is filled with water, and the duckling swims along.
panel{ "track", 24, w = 60, h = 48, corners = { 25, 23, 25, 23 }, { fill = "#0F4265 #1F6FA0", opacity = 0.9 },
  { edge = "#FFFFFF", line = 3, opacity = 0.9 } }
panel{ "fill", 18, w = 44, h = 36, corners = { 18, 17, 18, 17 }, { fill = "#8DEBF2 #45C4EA #2593DA" },
  { 4, high = 0.26, radius = 5, fill = "#FFFFFF", opacity = 0.5 } }
begin()
mark{ "duckling", w = 100, h = 96, at(48, 82, duckling.draw(), 0.23) }
begin()
mark{ "turning", w = 140, h = 140, at(70, 70, lilies.turning()) }

-- --- Messages, which may appear at any time

group{ "messages", quality = 92 }

-- The duckling that looks over the title of a window, greeting or listening.
for name, listens in sorted{ greeting = false, listening = true } do
  begin()
  mark{ name, w = 220, h = 216, at(108, 206, duckling.draw(true, listens), 0.56) }
end

-- For texts: <sprite name="messages:offline">
for name, draw in sorted(troubles) do
  begin()
  mark{ name, w = 300, h = 150, draw() }
end
