-- The ice-cream cart.
local house = require "pictures/garden/house"
local lawn = require "pictures/garden/lawn"
local market = require "pictures/garden/market"
local paving = require "pictures/square/paving"
local sweets = require "pictures/square/sweets"
local shade = sweets.shade
local cos, sin, pi = math.cos, math.sin, math.pi

local cart = {}

local function wheel(x, y, rim, inside, hub)
  local spokes = steps(4, function(i)
    local dx, dy = 27 * cos(pi * i / 4), 27 * sin(pi * i / 4)
    return trace("M# # # #", -dx, -dy, dx, dy)
  end)
  return at(x, y, disc(0, 0, 27, inside) .. line(spokes, rim, 4) ..
    line("M-27 0A27 27 0 0 1 27 0A27 27 0 0 1 -27 0Z", rim, 7) .. disc(0, 0, 6, hub))
end

local box = "M-88 -88H88L78 -18Q76 -10 66 -10H-66Q-76 -10 -78 -18Z"

function cart.new()
  local stripes = each(5, function(i)
    return area(-96 + i * 32, -90, 15, 84, 0, "#9CEBE0 #6FD3CE", { opacity = 0.75 })
  end)
  return paving.underCart() ..
    at(118, 1004, shade(-20, 12, 150, 38, 0.55, 0.4) .. line("M0 -60V-256", "#B9763F", 9) ..
      line("M2 -60V-256", "#F3B877", 4) .. emoji("1f368", -50, -108, 54) .. emoji("1f367", 4, -110, 52) ..
      emoji("1f366", 54, -112, 56) ..
      solid(box, "#FFFFFF #FFEAF0 #F3B3C8", { depth = 13, shade = "#C04A7E", inside = stripes }) ..
      solid("M-98 -96H98V-82H-98Z", "#FFE79A #FFC94F #DB8F1B", { depth = 4 }) ..
      wheel(-46, -2, "#E05A86", "#FFF3DC", "#FFC93C") .. wheel(46, -2, "#E05A86", "#FFF3DC", "#FFC93C") ..
      blur(5, oval(0, -178, 220, 36, "#5A1A2C"), 0.25) ..
      market.tent(130, 24, -186, -276, 7, "#B9F3EA #5CCFC8 #2A9AA2", "#FFFFFF #FFF3E6 #F0CDBC") ..
      ball(0, -280, 8, 8, "#FFF3B0 #FFC93C #C98A1E"))
end

function cart.old()
  local function rusty(x, y) return wheel(x, y, "#7A6856", "#A8967E", "#5E4E40") end
  return lawn.dry(118, 990, 150, 56, "#A8966E") ..
    at(118, 1004, shade(-16, 10, 130, 32, 0.5, 0.4) ..
      at(0, 0, solid(box, "#C9B4B0 #A89290 #84706E", { depth = 12 }) ..
        house.board(0, -50, 150, 6, 16) .. rusty(-46, -4), 0.92, -9) .. rusty(90, 12) ..
      at(-76, 10, solid("M-50 6L0 -20L54 8Q0 22 -50 6Z", "#C6B0AE #8C7674", { depth = 5 }), 1, 8) ..
      weeds(-60, 24, 0.9, 3) .. weeds(30, 24, 0.8, 6) .. weeds(108, 22, 0.8, 9))
end

return cart
