-- A picture as wide as the pictures behind screens are, 1152, and drawn with whole pixels there: else a gap would show
-- beside it. Beyond its edges it goes on mirrored, so that the widest screens are filled, too, and the tallest if it is
-- as high as those pictures, 1712; what lies outside them isn't drawn. All are called like it, with _1 to _5, or to _15.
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
