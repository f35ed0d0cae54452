-- Hidden objects for which there is no emoji. Origin of each: its centre. Their sizes are in the table of all objects.
local colors = require "pictures/greenhouse/colors"

local things = {}

function things.watering_can()
  local body = "M-30 -18H30Q36 -18 36 -10L31 36Q0 44 -31 36L-36 -10Q-36 -18 -30 -18Z"
  local side, top = "M32 -8Q61 -15 57 13Q53 31 30 29", "M-21 -21Q-17 -43 3 -43Q23 -43 26 -21"
  local function handle(path) return line(path, "#1F6A94", 8) .. line(path, "#7CCDEE", 4) end
  return handle(side) .. handle(top) ..
    solid("M-32 26L-56 -24L-46 -29L-26 -2Z", colors.tin, { depth = 4, shade = "#134766" }) ..
    solid("M-66 -22L-42 -36Q-38 -32 -41 -26L-58 -14Q-66 -16 -66 -22Z", colors.brass, { depth = 3 }) ..
    solid(body, colors.tin, { depth = 8, shade = "#134766" }) .. oval(0, -17, 60, 11, "#1F6A94") ..
    line("M-33 4Q0 14 34 4", "#FFFFFF", 3, { opacity = 0.55 }) .. petals(0, 22, 7, 6.4, 5.4, "#FFFFFF", 0) ..
    disc(0, 22, 4.4, "#FFC93C")
end

function things.paper_boat()
  return solid("M-18 10L0 -26L18 10Z", "#FFFFFF #F8EBD3 #DCC39A", { depth = 3 }) ..
    solid("M-41 -6L-14 4H14L41 -6L24 24H-24Z", "#FFFFFF #FFF3DC #E2CBA2", { depth = 4, shade = "#8A6A44" }) ..
    flat("M-33 7L-28 15H28L33 7L16 12H-16Z", "#F67C55") ..
    line("M-14 4L0 -26L14 4", "#CDB085", 1.6, { opacity = 0.7 })
end

function things.gnome()
  return solid("M-22 44Q-27 10 -15 -4H15Q27 10 22 44Q0 50 -22 44Z", colors.door, { depth = 6, shade = "#123F5C" }) ..
    ball(-11, 45, 12, 6, "#A8693D #5E3320") .. ball(12, 45, 12, 6, "#A8693D #5E3320") ..
    solid("M-17 -8Q-22 18 0 32Q22 18 17 -8Z", "#FFFFFF #F6EEE4 #D5C8BC", { depth = 5 }) ..
    ball(0, -8, 15, 11, "#FFE0C0 #FFC49A #E89A6C") ..
    solid("M-21 -10Q-12 -30 4 -50Q10 -52 9 -44Q12 -26 21 -10Q0 -18 -21 -10Z", "#FFA07A #E8573A #B5301E",
      { depth = 5, shade = "#6E160C" }) ..
    ball(0, -3, 5.4, 4.6, "#FFC9A8 #F2906A") .. disc(-7, -9, 1.8, "#3B2412") .. disc(7, -9, 1.8, "#3B2412") ..
    ball(-22, 16, 5.5, 6.5, "#FFE0C0 #E89A6C") .. ball(22, 16, 5.5, 6.5, "#FFE0C0 #E89A6C")
end

return things
