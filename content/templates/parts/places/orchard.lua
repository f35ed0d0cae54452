-- The pictures of the old orchard, from back to front; parts/garden.lua explains the numbers.
return {
  { "sky", -192, -88, 1152, 388, 0.5 },
  { "ground", -192, 212, 1152, 1412, 1 },
  { "mill", 66, 180, 610, 628, 1.1 },
  { "sails", 180, 59, 480, 480, 1, "mill" },
  { "apples", -196, 314, 480, 580, 1.1 },
  { "lemons", 472, 574, 374, 322, 1.2 },
  { "path", 250, 710, 302, 920, 1.05 },
  { "hives", 506, 870, 318, 226, 1.2 },
  { "cart", -78, 870, 432, 340, 1.2 },
  { "beds", 380, 1082, 448, 258, 1.2 },
  { "sunflowers_left", -192, 1220, 474, 254, 1.1, "sunflowers" },
  { "sunflowers_right", 484, 1220, 476, 254, 1.1, "sunflowers" },
  { "light", -192, -88, 1152, 1200, 0.2 },
  { "front_left", -210, 1470, 320, 154, 0.6 },
  { "front_right", 650, 1470, 320, 154, 0.6 },
}
