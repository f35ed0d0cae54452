-- A puddle with ripples below the leak in the roof. Origin: its centre.
return function()
  local form = pebble(0, 0, 112, 34, 0.12, 6, 11)
  local function ring(r, opacity)
    local path = trace("M# 2a# # 0 1 0 # 0a# # 0 1 0 # 0", -46 - r, r, r * 0.3, 2 * r, r, r * 0.3, -2 * r)
    return line(path, "#FFFFFF", 2.4, { opacity = opacity })
  end
  return behind(form, "#A67C4E", 0, 4, ' opacity="0.5"') .. flat(form, "#D9F3F5 #9FD6E4 #6FB7CF", "", fromAbove) ..
    cut(form, spot(30, -6, 60, 30, "#FFE9A0", 0.7) .. oval(-50, 12, 90, 12, "#FFFFFF", { opacity = 0.35 }) ..
      ring(14, 0.9) .. ring(28, 0.6) .. ring(46, 0.35)) ..
    oval(130, 12, 16, 7, "#9FD6E4") .. oval(-128, -8, 12, 5, "#9FD6E4")
end
