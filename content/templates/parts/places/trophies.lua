-- The pictures of the trophy house, from back to front; parts/garden.lua explains the numbers. The shadows come first,
-- since they include the light around each trophy, which mustn't cover others.
return {
  { "ground", -192, -88, 1152, 1712, 1.1 },
  { "egg_shadow", 4, 570, 272, 272, 0.5, "egg" },
  { "ship_shadow", 476, 568, 276, 276, 0.5, "ship" },
  { "cup_shadow", 210, 604, 348, 348, 0.5, "cup" },
  { "can_shadow", 24, 900, 332, 332, 0.5, "can" },
  { "rose_shadow", 404, 898, 336, 336, 0.5, "rose" },
  { "egg", 42, 636, 196, 178, 1.5 },
  { "ship", 506, 696, 242, 118, 1.5 },
  { "cup", 208, 526, 352, 364, 1.5 },
  { "can", 74, 960, 272, 218, 1.5 },
  { "rose", 472, 922, 200, 256, 1.5 },
  { "light", -192, -88, 1152, 1200, 0.2 },
  { "front_left", -210, 1470, 320, 154, 0.6 },
  { "front_right", 650, 1470, 320, 154, 0.6 },
}
