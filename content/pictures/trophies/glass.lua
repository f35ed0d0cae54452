-- The building: glass between white bars, above a low wall.
local canvas = require "pictures/garden/canvas"
local depth = require "pictures/trophies/depth"
local half, eaves, sill, place = depth.half, depth.eaves, depth.sill, depth.place
local nearest = 3.2

-- All bars, { path, width } each, beginning with those of the back wall
local function bars()
  local left, right = depth.x - half, depth.x + half
  local list = { { depth.arch(1), 15 }, { trace("M# #H#", left, eaves, right), 9 },
    { trace("M# 700H#", left, right), 6 }, { trace("M# 372H#", depth.x - 52, depth.x + 52), 6 } }
  local function add(path, width) list[#list + 1] = { path, width } end
  for _, side in ipairs{ -157, -52, 52, 157 } do
    add(trace("M# #V#", depth.x + side, depth.floor, depth.bow(side)), 8)
  end
  -- From there towards the viewer, and the arches in between
  local rafter = depth.bow(178)
  for _, one in ipairs{ { -half, eaves }, { half, eaves }, { -half, 700 }, { half, 700 }, { -178, rafter },
    { 178, rafter }, { 0, depth.peak, 15 } } do
    add(trace("M# #L# #", depth.x + one[1], one[2], place(one[1], one[2], nearest)), one[3] or 9)
  end
  for i, near in ipairs{ 1.28, 1.78, 2.6 } do add(depth.arch(near), 9 + 4 * i) end
  return list
end

local function gleams()
  return blur(4, flat(each({ 180, 330, 372, 560 }, function(x)
    return trace("M# 250h34L# 950h-34Z", x, x - 130)
  end), "#FFFFFF"), 0.2)
end

-- The edge of the low wall, from left to right
local function ledge()
  local x1, y1 = place(-half, sill, nearest)
  local x2 = place(half, sill, nearest)
  return trace("M# #L# #H#L# #", x1, y1, depth.x - half, sill, depth.x + half, x2, y1)
end

local function wall()
  local function side(way, fill, light)
    local x1, top1 = place(way * half, sill, 1)
    local x2, top2 = place(way * half, sill, nearest)
    local _, foot = place(0, depth.floor, nearest)
    return flat(trace("M# #V#L# #V#Z", x1, top1, depth.floor, x2, foot, top2), fill, "", light)
  end
  return side(-1, "#FFF8EA #EFDCBE #D9BE98", { 1, 0, 0, 0.3 }) .. side(1, "#E9D3B2 #D3B68E", { 0, 0, 1, 0.3 }) ..
    area(depth.x - half, sill, 2 * half, 72, 0, "#FFFBF0 #EEDBBD") ..
    line(ledge(), "#B99A72", 20, { opacity = 0.5, more = 'transform="translate(0 5)"' }) .. line(ledge(), "#FFFDF6", 16)
end

return function()
  local list = bars()
  return area(canvas.left, canvas.top, canvas.w, 1100, 0, "#FFFFFF", { opacity = 0.1 }) ..
    at(-2.5, 4, faded(0.4, each(list, function(bar) return line(bar[1], "#6FA3A8", bar[2] + 3) end))) ..
    each(list, function(bar) return line(bar[1], "#FFFDF6", bar[2]) end) .. gleams() .. wall()
end
