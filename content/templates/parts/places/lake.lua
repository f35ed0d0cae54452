-- The pictures of the bird lake, from back to front; parts/garden.lua explains the numbers.
return {
  { "sky", -192, -88, 1152, 320, 0.5 },
  { "ground", -192, 212, 1152, 1412, 1 },
  { "lake", 150, 730, 810, 440, 1.2 },
  { "pavilion", 106, 216, 588, 552, 1.2 },
  { "bridge", 240, 660, 256, 516, 1.2 },
  { "lilies", 434, 910, 382, 236, 1.2 },
  { "willow", -192, 346, 470, 600, 1.2 },
  { "nests", -78, 872, 380, 360, 1.2 },
  { "path", 258, 1130, 256, 494, 1.05 },
  { "flowers", -192, 1220, 1152, 196, 1.1 },
  { "light", -192, -88, 1152, 1200, 0.2 },
  { "front_left", -210, 1470, 320, 154, 0.6 },
  { "front_right", 650, 1470, 320, 154, 0.6 },
}
