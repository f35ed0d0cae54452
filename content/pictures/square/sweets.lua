-- Shared by the whole square: icing, sugar, hearts, and shadows in the colour of the evening.
local cos, sin, pi = math.cos, math.sin, math.pi

local sweets = { evening = "#5B3A4E", heart = "M0 30Q-38 4 -30 -18Q-18 -36 0 -16Q18 -36 30 -18Q38 4 0 30Z" }

function sweets.shade(x, y, rx, ry, opacity, hard) return spot(x, y, rx, ry, sweets.evening, opacity, hard) end

-- Icing that runs down from an edge in round drops
function sweets.icing(x1, x2, y, long, seed, fill, shade)
  local chance, count = dice(seed), math.floor((x2 - x1) / 30)
  local wide = (x2 - x1) / count
  local r, gap = wide * 0.31, wide * 0.19
  local drops = each(count, function(i)
    return trace("V#a# # 0 0 0 # 0V#", y + long * chance(0.5, 1), r, r, 2 * r, y + long * 0.34) ..
      (i < count and trace("a# # 0 0 1 # 0", gap, gap, 2 * gap) or "")
  end)
  local form = trace("M# #", x1, y) .. drops .. trace("V#Q# # # #Z", y, (x1 + x2) / 2, y - 22, x1, y)
  return at(-3, 7, flat(form, "#3A1A10", 'opacity="0.3"')) .. solid(form, fill, { depth = 9, shade = shade })
end

-- Sprinkles on ovals { x, y, rx, ry }
function sweets.sprinkles(list, seed, count, size)
  local chance, colors = dice(seed), { "#FF7FA9", "#5CC4EE", "#FFC63F", "#8FD264", "#B195EE" }
  return each(count, function(i)
    local x, y, rx, ry = table.unpack(list[i % #list + 1])
    local a, far = chance(0, 2 * pi), math.sqrt(chance(0, 0.8))
    return at(x + rx * far * cos(a), y + ry * far * sin(a), line("M-4 0H4", colors[i % 5 + 1], 4), size, chance(0, 180))
  end)
end


return sweets
