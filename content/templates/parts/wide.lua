-- A picture as wide as the pictures behind screens are, 1152. Beyond its edges it goes on mirrored, so that wide screens
-- are filled, too; what lies outside them isn't drawn. The ones at the sides are called like it, with _left and _right.
return function(o)
  return each({ "_left", "", "_right" }, function(side, i)
    local one = {}
    for key, value in pairs(o) do one[key] = value end
    one[1] = o[1] and o[1] .. side
    one.x, one.scale = (i - 2) * 1152, { side == "" and 1 or -1, 1 }
    return picture(one)
  end)
end
