-- Drawing functions for trophies. Origin of each trophy: centre of its foot.
local gold = { fill = "#FFF9CC #FFD955 #F0A023 #B5640F", shade = "#7A3A08" }

function gold.solid(path, depth, way, inside)
  return solid(path, gold.fill, { depth = depth, shade = gold.shade, way = way, inside = inside })
end

function gold.ball(x, y, rx, ry) return ball(x, y, rx, ry, gold.fill) end

-- A curved bar, `width` wide; `light` is the position of its shine
function gold.bar(path, width, light)
  return line(path, "#C4761A", width + 3, { more = 'transform="translate(-2 2)"' }) .. line(path, "#F7B437", width) ..
    line(light or path, "#FFF4B8", width * 0.3, { opacity = 0.8, more = 'transform="translate(2 -3)"' })
end

-- A block below a trophy
function gold.foot(w, h, fill)
  return solid(trace("M# #H#L# 0Q0 9 # 0Z", 6 - w / 2, -h, w / 2 - 6, w / 2, -w / 2), fill,
    { depth = h * 0.3, shade = "#2A0F4A" })
end

-- Sparkles, { x, y, size } each
function gold.shine(list)
  return each(list, function(one)
    return at(one[1], one[2], shape("M0 -12Q1.2 -1.2 12 0Q1.2 1.2 0 12Q-1.2 1.2 -12 0Q-1.2 -1.2 0 -12Z", "#FFFFFF"),
      one[3])
  end)
end

return gold
