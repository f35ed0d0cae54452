-- Tickets for the picnic game: a single one, 236 wide around its centre, and a fan of them.
local die, form = require "pictures/picnic/die", require("pictures/festival/ticket").form

local ticket = {}

-- `turn` is the rotation of the die on it, in degrees.
function ticket.draw(turn)
  local whole = form(236, 126, 16, 15)
  local stub = "M50 -46V46"
  return blur(6, behind(whole, "#3B2412", -3, 9), 0.4) .. flat(whole, "#B9701A") ..
    at(0, -4, solid(whole, "#FFEFA0 #FFD34F #F5AC2B", { depth = 8, shade = "#B4620C", bright = 0.7 }) ..
      line(form(214, 104, 10, 12), "#FFFBE0", 3, { opacity = 0.85 }) ..
      line(stub, "#B9701A", 4, { opacity = 0.6, more = 'stroke-dasharray="1 10"' }) ..
      disc(-30, 0, 40, "#6FE0CE #2DB5A4") .. at(-30, 0, die.draw(46, die.turned(32, 34, 14)), 1, turn) ..
      each({ { -22, 30 }, { -4, 30 }, { 14, 18 } }, function(one)
        return area(68, one[1], one[2], 8, 4, "#C98A1E", { opacity = 0.6 })
      end))
end

-- Five tickets, held together at their lower ends: 560 x 300
function ticket.fan()
  local places = { { -42, 118, 172 }, { 42, 442, 172 }, { -21, 194, 138 }, { 21, 366, 138 }, { 0, 280, 126 } }
  return each(places, function(one)
    return at(one[2], one[3], ticket.draw(90), 0.86, one[1] - 90)
  end)
end

return ticket
