-- The floor: tiles, sunlight, a round carpet.
local canvas = require "pictures/garden/canvas"
local depth = require "pictures/trophies/depth"
local half, place = depth.half, depth.place

local function tiles()
  return steps(19, function(row)
    local far, near = 1 / (1 - row * 0.038), 1 / (1 - (row + 1) * 0.038)
    local light, dark = mix("#FFF6E2", "#FBE6C2", row / 20), mix("#F0CBA6", "#E2AC80", row / 20)
    return steps(32, function(i)
      local side = (i - 16) * half / 6
      local x1, y1 = place(side, depth.floor, far)
      local x2 = place(side + half / 6, 0, far)
      local x3, y3 = place(side + half / 6, depth.floor, near)
      local x4 = place(side, 0, near)
      return flat(trace("M# #H#L# #H#Z", x1, y1, x2, x3, y3, x4), (i + row) % 2 == 0 and light or dark)
    end)
  end)
end

local function sunlight()
  return spot(500, 1180, 420, 170, "#FFF9D8", 0.5) .. blur(3, flat([[M96 1392L210 1340L330 1372L214 1430Z
    M228 1438L346 1378L470 1412L352 1480ZM366 1486L488 1418L620 1456L500 1532Z]], "#FFFBE0"), 0.42)
end

local function carpet()
  return oval(384, 1180, 384, 124, "#5A2030", { opacity = 0.3, blur = 5 }) ..
    oval(384, 1174, 380, 120, "#FFE3A6 #F0B95C") .. oval(384, 1174, 352, 108, "#5CC4EE #2A93D2") ..
    oval(384, 1174, 300, 90, "#FFF3D2 #F9DDA4") .. oval(384, 1174, 278, 82, "#6FD0F2 #379FDA") ..
    steps(8, function(i)
      local angle = i * math.pi / 4
      return at(384 + 96 * math.cos(angle), 1174 + 28 * math.sin(angle), daisy(0, 0, 1.5, "#FFFFFF"), { 1, 0.62 })
    end)
end

return function()
  local x1, y1 = place(-half, depth.floor, 3.2)
  local x2 = place(half, 0, 3.2)
  local edge = trace("M# #L# #H#L# #", x1, y1, depth.x - half, depth.floor, depth.x + half, x2, y1)
  return cut(edge .. trace("V1700H#Z", x1), area(canvas.left, 940, canvas.w, 700, 0, "#E5AE86") .. tiles() ..
    blur(12, line(edge, "#7A3E24", 40), 0.5) .. sunlight() .. spot(384, 1640, 760, 210, "#8A4426", 0.55, 0.2)) ..
    carpet()
end
