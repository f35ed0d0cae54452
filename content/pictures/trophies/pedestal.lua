-- Pedestals of white stone. A dashed ring marks the place of a trophy.
local marble = "#FFFFFF #FBF1E2 #D9C2A0"
local pedestal = {}

local function stone(path, depth, way) return solid(path, marble, { depth = depth, shade = "#8A5A34", way = way }) end

local function flutes(w, h)
  return each({ -2, -1, 0, 1, 2 }, function(i)
    local path = trace("M# 34L# #", i * w * 0.155, i * w * 0.165, h - 22)
    return line(path, "#B99468", 4, { opacity = 0.4 }) ..
      line(path, "#FFFFFF", 3, { opacity = 0.8, more = 'transform="translate(3.5 0)"' })
  end)
end

-- Origin: centre of its top.
function pedestal.draw(w, h)
  local round, half = w * 0.13, w / 2
  return spot(-w * 0.16, h + 4, w * 0.86, w * 0.2, "#4A1E10", 0.6, 0.3) ..
    stone(trace("M# #H#V#Q0 # # #Z", -half - 10, h - 16, half + 10, h, h + round * 1.6, -half - 10, h), 6) ..
    stone(trace("M# 14H#L# #Q0 # # #Z", -w * 0.42, w * 0.42, w * 0.46, h - 14, h - 14 + round, -w * 0.46, h - 14), 13,
      { 1, 0, 0, 0.1 }) .. flutes(w, h) ..
    stone(trace("M# 0V16Q0 # # 16V0Z", -half, 16 + round * 1.7, half), 5) ..
    oval(0, 0, w, round * 1.9, "#FFFFFF #F6EAD6") ..
    line(trace("M# 0a# # 0 1 1 # 0a# # 0 1 1 # 0Z", -w * 0.36, w * 0.36, round * 0.66, w * 0.72, w * 0.36,
      round * 0.66, -w * 0.72), "#C9A574", 3, { more = 'stroke-dasharray="7 9"' }) ..
    area(-w * 0.19, 40, w * 0.38, 24, 7, "#B9701A") .. area(-w * 0.19, 38, w * 0.38, 23, 7, "#FFE58A #F0AE3A")
end

-- Two round steps below the central pedestal
function pedestal.steps()
  return spot(-20, 34, 230, 50, "#4A1E10", 0.55, 0.3) .. stone("M-170 0H170V20Q0 76 -170 20Z", 7) ..
    oval(0, 0, 340, 66, "#FFFFFF #F3E3CB") .. stone("M-132 -26H132V-8Q0 34 -132 -8Z", 6) ..
    oval(0, -26, 264, 50, "#FFFFFF #F3E3CB")
end

return pedestal
