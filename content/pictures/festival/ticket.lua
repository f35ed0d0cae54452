-- A golden ticket for a season: large, with the season's icon. 420 wide, centred at (0, 0).
local ticket = {}

local gold = "#FFF6C2 #FFE07A #FFBE3A #EC9420"

-- Rounded corners, and a notch in the middle of each short side
function ticket.form(w, h, r, bite)
  local x, y = w / 2, h / 2
  return trace("M# #H#A# # 0 0 1 # #V#A# # 0 0 0 # #V#A# # 0 0 1 # #H#A# # 0 0 1 # #V#A# # 0 0 0 # #V#A# # 0 0 1 # #Z",
    r - x, -y, x - r, r, r, x, r - y, -bite, bite, bite, x, bite, y - r, r, r, x - r, y, r - x, r, r, -x, y - r, bite,
    bite, bite, -x, -bite, r - y, r, r, r - x, -y)
end

local function star(x, y, size)
  return at(x, y, flat("M0 -10Q1.6 -1.6 10 0Q1.6 1.6 0 10Q-1.6 1.6 -10 0Q-1.6 -1.6 0 -10Z", "#FFFFFF"), size)
end

-- `sign` is drawn in the middle, 150 high.
function ticket.draw(sign)
  local whole = ticket.form(420, 220, 26, 24)
  return blur(9, behind(whole, "#3B2412", -4, 14), 0.4) .. flat(whole, "#B4620C") ..
    at(0, -5, solid(whole, gold, { depth = 13, shade = "#B4520C", dark = 0.45, bright = 0.8, inside =
      flat("M-260 120L-150 -120H-84L-194 120ZM-60 120L50 -120H76L-34 120Z", "#FFFFFF", 'opacity="0.2"') })) ..
    at(0, -5, line(ticket.form(384, 186, 18, 20), "#FFFBE0", 4, { opacity = 0.85 }) ..
      line("M-118 -84V84M118 -84V84", "#B4620C", 4, { opacity = 0.55, more = 'stroke-dasharray="1 13"' }) ..
      ball(0, 0, 84, 84, "#FFFFFF #FFF2E0 #F5CFA0") .. line(circle(0, 0, 84), "#FFFBE0", 5) ..
      line(circle(0, 0, 87), "#C9781A", 3, { opacity = 0.7 }) .. sign) ..
    star(-156, -48, 1.7) .. star(-150, 46, 1.1) .. star(154, 44, 1.7) .. star(158, -50, 1.1)
end

return ticket
