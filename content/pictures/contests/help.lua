-- The rules of the Flower Show in three pictures, 300 x 200 each.
local evening = require "pictures/festival/evening"
local people = require "pictures/people/people"
local frame = require "pictures/title/frame"
local awards = require "pictures/contests/awards"
local show = require "pictures/contests/flower_show"

local help = {}

local function page(inside)
  return cut(frame(300, 200, 22), evening.place(0, 300, 126, show.look) ..
    evening.lawn({ { 0, 146 }, { 90, 138 }, { 190, 146 }, { 300, 138 } }, show.look) .. inside) ..
    edge(0, 0, 300, 200, 22, "#FFFFFF", 3, { opacity = 0.6 })
end

local function rosette(x, y, size, turn) return at(x, y, awards.rosette("teal", awards.flower()), size,
  turn) end

local function cell(x, y, size, inside)
  return at(x, y, area(-48, -44, 96, 96, 17, "#3B2412", { blur = 4, opacity = 0.35 }) ..
    area(-48, -48, 96, 94, 17, "#B98A50") ..
    area(-48, -46, 96, 92, 17, "#F6E2B8 #FBEBC9") .. oval(0, 34, 64, 14, "#5A3414", { opacity = 0.3, blur = 3 }) ..
    inside, size)
end

-- Two equal items merge into one with points
function help.merge()
  local arrow, daisies = "M165 110H189M180 99L191 110L180 121", emoji("1f33c", 0, -2, 82)
  return page(cell(50, 114, 0.74, daisies) .. cell(123, 114, 0.74, daisies) .. line(arrow, "#FFFFFF", 11) ..
    line(arrow, "#FF9A2E", 6) .. spot(246, 104, 76, 76, "#FFF6C8", 1, 0.3) ..
      cell(244, 114, 0.94, emoji("1f337", 0, -4, 84)) ..
    rosette(274, 72, 0.46, 8))
end

-- A guest takes the item, and its points fly to the counter
function help.give()
  return page(people.at(92, 206, 0.56, "rabbit", "1f337") .. spot(222, 70, 74, 70, "#FFF6C8", 0.9) ..
    rosette(160, 118, 0.3, -12) .. rosette(186, 78, 0.42, 6) .. rosette(238, 74, 0.86))
end

-- Gifts for points, and the podium at the end
function help.win()
  return page(at(40, 188, awards.sack(), 0.58) .. at(88, 170, awards.chest(4), 0.56) .. show.steps(206, 186, 0.62))
end

return help
