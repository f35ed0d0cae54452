-- The building: white wood and glass above a low wall of painted boards.
local depth = require "pictures/greenhouse/depth"
local place, half, ridge, eaves, sill = depth.place, depth.half, depth.ridge, depth.eaves, depth.sill

local arches = { 1, 1.24, 1.56, 1.98 }  -- `near` of each arch (see depth.lua)

-- A bar between two points
local function bar(x1, y1, x2, y2, width)
  local path = trace("M# #L# #", x1, y1, x2, y2)
  return line(path, "#B59468", width + 2, { opacity = 0.55, more = 'transform="translate(-2 3)"' }) ..
    line(path, "#F3E4CA", width) ..
    line(path, "#FFFFFF", width * 0.45, { more = trace('transform="translate(# #)"', width * 0.16, -width * 0.16) })
end

-- A bar from the back wall towards the viewer, with its mirror image
local function along(side, up, width)
  local x1, y1 = place(side, up, 1)
  local x2, y2 = place(side, up, 3)
  return bar(x1, y1, x2, y2, width) .. (side ~= 0 and bar(768 - x1, y1, 768 - x2, y2, width) or "")
end

-- Two posts and two rafters
local function arch(near)
  local width = 9 * near
  local left, top = place(-half, eaves, near)
  local right, foot = place(half, sill, near)
  local middle, high = place(0, ridge, near)
  return bar(left, foot, left, top, width) .. bar(right, foot, right, top, width) ..
    bar(left, top, middle, high, width) .. bar(right, top, middle, high, width)
end

-- --- Glass

-- Drops on the panes, some of them running down
local function drops()
  local chance = dice(4)
  return each(420, function(i)
    local x, y, size = chance(-192, 960), chance(-88, 720), chance(1.6, 4.6)
    local trail = i % 9 == 0 and line(trace("M# #v#", x, y, -chance(20, 60)), "#FFFFFF", size * 0.8, { opacity = 0.3 })
    return (trail or "") .. oval(x, y + 1, size * 2, size * 2.5, "#3F7F98", { opacity = 0.35 }) ..
      oval(x, y, size * 1.8, size * 2.3, "#F4FDFF", { opacity = 0.62 })
  end)
end

local function gleams()
  local path = each({ { 150, 700, 60 }, { 236, 700, 22 }, { 430, 700, 70 }, { 566, 700, 26 }, { -150, 900, 90 },
    { 720, 900, 50 }, { 850, 900, 90 } }, function(one)
    local x, y, w = table.unpack(one)
    return trace("M# #l190 -420h#l-190 420Z", x, y, w)
  end)
  return blur(1.5, flat(path, "#FFFFFF"), 0.13)
end

-- --- The low wall

local function backWall()
  local left, top = place(-half, sill, 1)
  local right, foot = place(half, depth.floor, 1)
  local boards = steps(12, function(i) return trace("M# #V#", left + 44 * i, top, foot) end)
  return flat(trace("M# #H#V#H#Z", left, top, right, foot, left), "#C9EFDD #A3DAC3 #7FBDA8", "", fromAbove) ..
    line(boards, "#5FA08C", 2, { opacity = 0.5 })
end

-- `way` is -1 for the left wall and 1 for the right one.
local function sideWall(way, fill)
  local function edges(near)
    local x, top = place(way * half, sill, near)
    local _, foot = place(0, depth.floor, near)
    return x, top, foot
  end
  local joints = steps(11, function(i) return trace("M# #V#", edges(1 + 0.1 * i + 0.006 * i * i)) end)
  local x1, top1, foot1 = edges(1)
  local x2, top2, foot2 = edges(depth.nearest)
  return flat(trace("M# #L# #V#L# #Z", x1, top1, x2, top2, foot2, x1, foot1), fill, "", fromAbove) ..
    line(joints, "#4F8F7C", 2.5, { opacity = 0.5 })
end

-- --- Complete building

-- The bars of the back panes: three vertical ones from the sill to the roof, two horizontal ones
local function backBars()
  local bars = each({ -half / 2, 0, half / 2 }, function(side)
    local x, foot = place(side, sill, 1)
    local _, top = place(0, ridge - math.abs(side) * (ridge - eaves) / half, 1)
    return bar(x, foot, x, top, 7)
  end)
  local left, top = place(-half, eaves, 1)
  local right = place(half, 0, 1)
  return bars .. bar(left, top, right, top, 9) .. bar(left, depth.horizon, right, depth.horizon, 5)
end

return function()
  local left, foot = place(-half, sill, 1)
  local right = place(half, 0, 1)
  return drops() .. gleams() .. backWall() .. sideWall(-1, "#A9DCC6 #7FC2AA #5C9F8C") ..
    sideWall(1, "#C4EBD8 #97D2BA #6DB09A") .. backBars() .. along(-half / 2, (ridge + eaves) / 2, 7) ..
    along(-half, 10, 6) .. each(arches, arch) .. along(0, ridge, 14) .. along(-half, eaves, 13) ..
    along(-half, sill, 16) .. bar(left - 4, foot, right + 4, foot, 16)
end
