-- The positions of the greenhouse's large pictures on its canvas: x, y, width, height.
return {
  view = { -192, -88, 1152, 1080 },
  rain = { -1600, -344, 3968, 1336 },  -- tiled; as wide as any screen, and one tile higher, to fall
  rainbow = { -192, -88, 1152, 760 },
  room = { -192, -88, 1152, 1712 },
  rose_dry = { 166, 726, 96, 142 },
  rose_new = { 166, 726, 96, 142 },
  stand = { -22, 430, 236, 640 },
  bench_top = { 200, 720, 450, 250 },
  bench_shelf = { 190, 970, 410, 100 },
  floor_left = { -40, 1110, 340, 220 },
  floor_right = { 430, 1100, 400, 230 },
  light = { -192, -88, 1152, 1712 },
  near_left = { -232, 1280, 340, 404 },
  near_right = { 660, 1280, 340, 404 },
}
