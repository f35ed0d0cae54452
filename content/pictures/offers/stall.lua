-- The shop's stall while it is closed: the awning is rolled up, a sign hangs out, and Hanna sleeps on the counter.
local colors = require "pictures/garden/colors"

local stall = {}

-- Her head with closed eyes: two soft spots cover the open ones of the emoji
local function asleep(x, y, size)
  local function lid(dx, one, other)
    return spot(dx, 28, 13, 20, one, 1, 0.62) .. spot(dx + 3, 28, 9, 17, other, 0.8, 0.4) ..
      line(trace("M# 30Q# 42 # 30", dx - 12, dx, dx + 12), "#4A2F33", 6)
  end
  return at(x, y, emoji("1f439", 0, 0, 256) .. lid(-32, "#F0A279", "#F3A97D") .. lid(32, "#F7AE7E", "#FAB482"),
    size / 256, -9)
end

-- The awning, rolled up along its bar
local function roll()
  return blur(4, area(-184, -250, 368, 34, 16, "#3B2412"), 0.35) .. each(10, function(i)
    local x = -190 + (i - 1) * 38
    return flat(trace("M# -264Q# -250 # -236H#Q# -250 # -264Z", x, x - 8, x, x + 38, x + 30, x + 38),
      i % 2 == 0 and "#FFFDF6 #F4E2C6 #CDAF84" or "#FF9A76 #F2653F #B93A18", "", fromAbove)
  end) .. ball(-192, -250, 10, 15, colors.brass) .. ball(192, -250, 10, 15, colors.brass) ..
    line("M-184 -258H184", "#FFFFFF", 4, { opacity = 0.5 })
end

-- A wooden sign on a string with a moon, which means "closed". `w` wide around its centre.
function stall.sign(w, inside)
  local h = w * 0.4
  return line(trace("M# #L0 #L# #", -w * 0.3, -h * 0.5, -h * 1.3, w * 0.3, -h * 0.5), "#A97B45", 4) ..
    disc(0, -h * 1.3, 6, "#FFE58A #C98A1E") ..
    solid(trace("M# #H#q9 0 9 9V#q0 9 -9 9H#q-9 0 -9 -9V#q0 -9 9 -9Z", 9 - w / 2, -h / 2, w / 2 - 9, h / 2 - 9,
      9 - w / 2,
      9 - h / 2), "#F6CE98 #DE9F5E #B26C34", { depth = 5 }) ..
    line(trace("M# #Q0 # # #M# #Q0 # # #", -w * 0.4, -h * 0.16, -h * 0.22, w * 0.4, -h * 0.14, -w * 0.38, h * 0.2,
      h * 0.14,
      w * 0.4, h * 0.2), "#9A5A2A", 2, { opacity = 0.4 }) .. inside
end

function stall.closed()
  return at(210, 336, spot(-6, 2, 202, 22, "#3B2412", 0.45, 0.4) ..
    each({ -170, 170 }, function(x)
      return solid(trace("M# 0V-256H#V0Z", x - 8, x + 8), colors.wood, { depth = 4 })
    end) .. area(-162, -240, 324, 156, 0, "#8A5A34 #C99A66", { opacity = 0.28 }) .. roll() ..
    emoji("1f48e", 118, -118, 44, { turn = 14 }) .. emoji("1fab4", 138, -134, 66) ..
    asleep(-48, -163, 170) .. emoji("1f4a4", 46, -212, 58) ..
    solid("M-192 -92H192L182 -4Q0 6 -182 -4Z", colors.wood, { depth = 12 }) ..
    line("M-186 -64H186M-183 -34H183", "#8C4F22", 3, { opacity = 0.45 }) ..
    solid("M-200 -98Q-200 -104 -194 -104H194Q200 -104 200 -98V-86Q200 -80 194 -80H-194Q-200 -80 -200 -86Z",
      "#FFDCA8 #EDB577 #C9824A", { depth = 4 }) ..
    each({ -128, 26 }, function(x) return ball(x, -101, 23, 13, "#FFE0B4 #F8B67C #D98A4C") end) ..
    at(0, -30, stall.sign(118, emoji("1f319", 0, 0, 38))))
end

-- --- After a purchase, for messages: 300 x 150

function stall.thanks()
  return spot(150, 84, 146, 66, "#FFE58A", 0.75, 0.2) ..
    oval(148, 140, 150, 14, "#3B2412", { blur = 4, opacity = 0.3 }) ..
    emoji("1f48e", 118, 58, 50, { turn = -16 }) .. emoji("1f48e", 176, 56, 52, { turn = 16 }) ..
    emoji("1f48e", 148, 46, 56) ..
    cut("M80 72H220V150H80Z", emoji("1f9fa", 150, 84, 122)) .. emoji("1f49a", 66, 70, 44, { turn = -12 }) ..
    emoji("1f49a", 238, 52, 34, { turn = 14 }) .. emoji("2728", 226, 106, 40) .. emoji("2728", 84, 116, 30)
end

-- Nothing was bought: the purse is closed, and a butterfly rests on it
function stall.nothing()
  return spot(150, 84, 140, 62, "#BDE9FA", 0.8, 0.2) ..
    oval(148, 140, 130, 13, "#3B2412", { blur = 4, opacity = 0.3 }) ..
    emoji("1f45b", 150, 84, 122) .. emoji("1f98b", 196, 36, 50, { turn = 12 }) .. emoji("1f33c", 74, 122, 36)
end

return stall
