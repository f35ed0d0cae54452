-- The meadow behind a screen. Beyond its edges it goes on mirrored, so that it fills screens of every shape; what lies
-- outside them isn't drawn. There is only one sun.
return function()
  return box{ "scenery", each(15, function(i)
    local column, line = (i - 1) % 5 - 2, (i - 1) // 5 - 1
    return picture{ sprite = "meadow", x = column * 1152, y = line * 1712,
      scale = { column % 2 == 0 and 1 or -1, line % 2 == 0 and 1 or -1 } }
  end), picture{ sprite = "glow", size = 540, x = 264, y = 702, tint = "#FFF6C8" } }
end
