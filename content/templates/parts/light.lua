-- The background of something precious: slowly turning rays and a glow. `p` is the position: left, top, x, y.
return function(size, rays, glow, p)
  p = p or {}
  return skeleton{ "light", size = size, left = p.left, top = p.top, x = p.x, y = p.y,
    picture{ "rays", sprite = "rays", size = size, tint = rays },
    picture{ sprite = "glow", size = size * 0.86, tint = glow },
    clip{ "idle", seconds = 30, loop = true, rays = { turn = { { 0, 0 }, { 30, 360 } } } } }
end
