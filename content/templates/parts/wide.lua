-- A background picture of 1152 units, placed at whole pixels to avoid gaps. Mirrored copies continue it beyond its
-- edges, so that it also fills the widest screens, and the tallest if it is 1712 high. Copies outside the screen aren't
-- drawn. They have the same name with the suffix _1 to _5, or _15.
return function(o)
  local isHigh = o.h == 1712
  return each(isHigh and 15 or 5, function(i)
    local one, column, line = {}, (i - 1) % 5 - 2, isHigh and (i - 1) // 5 - 1 or 0
    for key, value in pairs(o) do one[key] = value end
    one[1] = o[1] and o[1] .. "_" .. i
    one.x, one.scale = column * 1152, { column % 2 == 0 and 1 or -1, line == 0 and 1 or -1 }
    if isHigh then one.y = (o.y or 0) + line * 1712 end
    return picture(one)
  end)
end
