-- A picture as wide as the pictures behind screens are, 1152, and drawn with whole pixels there: else a gap would show
-- beside it. Beyond its edges it goes on mirrored, so that the widest screens are filled, too; what lies outside them
-- isn't drawn. All five are called like it, with _1 to _5.
return function(o)
  return each(5, function(i)
    local one = {}
    for key, value in pairs(o) do one[key] = value end
    one[1] = o[1] and o[1] .. "_" .. i
    one.x, one.scale = (i - 3) * 1152, { i % 2 == 1 and 1 or -1, 1 }
    return picture(one)
  end)
end
