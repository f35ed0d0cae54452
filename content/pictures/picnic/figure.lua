-- The figure that moves over the board: a wooden rabbit with a scarf, 146 high. Origin: its foot.
local figure = {}

local fur, scarf = "#FFFFFF #F6EEF8 #C3B4D6", "#FF9A76 #F2653F #C9431F"
local eye = "#3A2A4E"

local function ear(x, turn, isInside)
  return at(x, -102, solid("M-9 6Q-13 -34 0 -42Q13 -34 9 6Z", fur, { depth = 4, shade = "#6E5A96" }) ..
    (isInside and flat("M-4 2Q-7 -26 0 -32Q7 -26 4 2Z", "#FFC1D3 #F58AAA") or ""), 1, turn)
end

local function foot()
  return spot(-9, 4, 50, 17, "#1F3A2A", 0.6, 0.35) ..
    solid("M-33 0Q-33 -13 0 -14Q33 -13 33 0V6Q33 18 0 19Q-33 18 -33 6Z", "#FFD9A0 #E3A05E #A9612F",
      { depth = 6, shade = "#5A2E14" }) .. oval(0, -1, 62, 23, "#FFE3B4 #EDB577")
end

local function body(path) return solid(path, "#7FD6F5 #3FA9E0 #1F73B0", { depth = 9, shade = "#0F3C66" }) end
local function eyeAt(x, y) return disc(x, y, 3.9, eye) .. disc(x + 1.2, y - 1.4, 1.3, "#FFFFFF") end
local function cheek(x, y) return oval(x, y, 11, 7, "#FFB3C6", { opacity = 0.75 }) end
local function nose(x, y) return ball(x, y, 4.4, 3.4, "#FF9AB4 #E2608A") end

local function neck(isBehind)
  return solid("M-19 -64Q0 -55 19 -64L21 -56Q0 -46 -21 -56Z", scarf, { depth = 3 }) ..
    (isBehind and "" or solid("M7 -56L19 -38L9 -36L2 -54Z", scarf, { depth = 3 }))
end

local straight = "M-25 0Q-31 -38 -15 -62H15Q31 -38 25 0Q0 9 -25 0Z"

function figure.front()
  return foot() .. ear(-12, -9, true) .. ear(12, 9, true) .. body(straight) ..
    ball(0, -84, 29, 25.5, "#FFFFFF #FBF4F8 #D0C1DE") .. eyeAt(-10, -87) .. eyeAt(10, -87) .. cheek(-17, -78) ..
    cheek(17, -78) .. nose(0, -80) .. line("M0 -77Q-1 -73 -5 -73M0 -77Q1 -73 5 -73", "#8A5A7A", 1.9) .. neck()
end

function figure.behind()
  return foot() .. ear(-12, -9) .. ear(12, 9) .. body(straight) .. ball(0, -84, 29, 25.5, "#FFFFFF #FBF4F8 #D0C1DE") ..
    ball(0, -14, 12, 11, "#FFFFFF #F3EAF6 #C9BADA") .. neck(true)
end

-- Facing right
function figure.side()
  return foot() .. ball(-25, -18, 11, 10, "#FFFFFF #F3EAF6 #C9BADA") .. ear(-9, -22) ..
    body("M-23 0Q-30 -38 -13 -62H12Q27 -38 22 0Q0 9 -23 0Z") .. ear(3, -12, true) ..
    ball(2, -84, 28, 25, "#FFFFFF #FBF4F8 #D6C8E2") .. ball(22, -78, 11, 9, "#FFFFFF #FBF4F8 #DDD0E6") ..
    nose(31, -82) .. eyeAt(12, -89) .. cheek(9, -77) .. neck()
end

return figure
