-- The rules of the festival in three pictures, 300 x 200 each.
local evening = require "pictures/festival/evening"
local people = require "pictures/people/people"
local ticket = require "pictures/festival/ticket"

local help = {}

local frame = "M22 0H278A22 22 0 0 1 300 22V178A22 22 0 0 1 278 200H22A22 22 0 0 1 0 178V22A22 22 0 0 1 22 0Z"
local violet = "#CBA6F7 #AC7FEA #8E5BD8"

local function page(inside)
  local look = evening.looks.feast
  return cut(frame, evening.place(0, 300, 132, look) ..
    evening.lawn({ { 0, 150 }, { 90, 144 }, { 190, 150 }, { 300, 144 } }, look) .. inside) ..
    edge(0, 0, 300, 200, 22, "#FFFFFF", 3, { opacity = 0.6 })
end

local function bar(x, y, w, part)
  return area(x, y + 3, w, 26, 13, "#3B2412", { blur = 3, opacity = 0.3 }) .. area(x, y, w, 26, 13, "#FFFFFF") ..
    area(x + 3, y + 3, w - 6, 20, 10, "#C79C62 #DDBB85") .. area(x + 3, y + 3, (w - 6) * part, 20, 10, violet) ..
    area(x + 9, y + 6, (w - 6) * part - 12, 4, 2, "#FFFFFF", { opacity = 0.45 })
end

local function prize(x, y, size, code, isPaid)
  local fill, line = "#FFFDF6 #FFF6E1", "#E3BD86"
  if isPaid then fill, line = "#F8F1FF #E6D5FD", "#A983DF" end
  return at(x, y, area(-44, -38, 88, 88, 18, "#3B2412", { blur = 4, opacity = 0.35 }) ..
    area(-44, -44, 88, 88, 18, fill) .. edge(-44, -44, 88, 88, 18, line, 3) .. emoji(code, 0, 0, 68), size)
end

-- A completed order brings blossoms
function help.wish()
  return page(people.at(84, 206, 0.54, "rabbit", "1f337") .. spot(222, 62, 76, 76, "#FFF6C8", 0.9) ..
    emoji("1f338", 132, 126, 30, { turn = -20 }) .. emoji("1f338", 156, 96, 40, { turn = 10 }) ..
    emoji("1f338", 224, 66, 86) .. emoji("2728", 268, 118, 34))
end

function help.prize()
  return page(spot(150, 74, 130, 110, "#FFF6C8", 1, 0.1) .. emoji("1f381", 150, 74, 108) .. emoji("2728", 66, 50, 36) ..
    emoji("2728", 236, 62, 30) .. bar(38, 146, 224, 0.92) .. emoji("1f338", 42, 158, 52))
end

function help.pass()
  return page(prize(72, 66, 0.94, "26a1") .. line("M124 66H176", "#FFFFFF", 11) .. line("M150 40V92", "#FFFFFF", 11) ..
    prize(228, 66, 0.94, "1f48e", true) .. at(150, 152, ticket.draw(emoji("1f338", 0, 0, 136)), 0.36, -5))
end

return help
