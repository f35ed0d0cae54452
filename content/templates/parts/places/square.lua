-- The pictures of Sweet Square, from back to front; parts/garden.lua explains the numbers.
return {
  { "sky", -192, -88, 1152, 440, 0.5 },
  { "ground", -192, 330, 1152, 1294, 1 },
  { "paving", -192, 736, 1152, 888, 0.9 },
  { "bakery", 8, 296, 628, 502, 1.2 },
  { "smoke", 150, 170, 170, 180, 0.6, "bakery" },
  { "roundabout", 420, 626, 408, 446, 1.2 },
  { "cart", -68, 708, 368, 372, 1.2 },
  { "lamps", 152, 966, 480, 304, 1.2 },
  { "bench", -88, 1200, 368, 188, 1.2 },
  { "fountain", 460, 1082, 362, 312, 1.2 },
  { "balloons", 140, 1104, 500, 360, 1.1 },
  { "light", -192, -88, 1152, 1200, 0.2 },
  { "front_left", -210, 1470, 320, 154, 0.6 },
  { "front_right", 650, 1470, 320, 154, 0.6 },
}
