-- The pictures of the cottage by the sea, from the back to the front; parts/garden.lua tells what the numbers are.
return {
  { "sky", -192, -88, 1152, 500, 0.5 },
  { "ground", -192, 212, 1152, 1412, 1 },
  { "smoke", 220, 90, 200, 200, 0.6, "cottage" },
  { "cottage", 96, 280, 588, 528, 1.2 },
  { "swing", 71, 460, 128, 352, 1.2, "tree" },
  { "tree", -196, 218, 452, 694, 1.2 },
  { "fountain", 404, 718, 400, 350, 1.2 },
  { "beds", -44, 860, 392, 232, 1.2 },
  { "pond", 418, 1036, 384, 304, 1.2 },
  { "tea", -44, 1024, 376, 346, 1.2 },
  { "path", 258, 738, 312, 892, 1.05 },
  { "fence", -192, 1330, 1152, 150, 1.1 },
  { "gate", 232, 1104, 328, 364, 1.2, "fence" },
  { "light", -192, -88, 1152, 1200, 0.2 },
  { "front_left", -210, 1470, 320, 154, 0.6 },
  { "front_right", 650, 1470, 320, 154, 0.6 },
}
