-- Behind what is celebrated in a window: rays, a glow, and four sparkles in front: { x, y, size, turn } each.
return function(h, rays, glow, sparkles, shown)
  return box{ w = 500, h = h, picture{ sprite = "rays", size = rays, tint = "#FFD65C" },
    picture{ sprite = "glow", size = glow, tint = "#FFF3B0" }, shown,
    each(sparkles, function(one)
      return picture{ sprite = "icons:sparkle", x = one[1], y = one[2], size = one[3], turn = one[4] }
    end) }
end
