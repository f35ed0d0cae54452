-- Ants on the blanket: the first ones carry a carrot home, to the left. 220 x 64.
local function ant(x, y, size, turn)
  return oval(x + 2, y + size * 0.46, size * 0.8, size * 0.14, "#8E2A3C", { opacity = 0.3 }) ..
    emoji("1f41c", x, y, size, { turn = turn })
end

return function()
  return ant(36, 44, 30, 0) .. ant(74, 44, 30, 6) .. emoji("1f955", 54, 22, 36, { turn = 52 }) ..
    ant(126, 45, 28, -4) .. ant(164, 44, 28, 4) .. ant(198, 46, 25, 0)
end
