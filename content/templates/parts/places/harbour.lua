-- The pictures of the little harbour, from back to front; parts/garden.lua explains the numbers.
return {
  { "sky", -192, -88, 1152, 424, 0.5 },
  { "ground", -192, 150, 1152, 1474, 1 },
  { "beam", 10, 100, 884, 260, 0.3, "lighthouse" },
  { "lighthouse", 274, 116, 310, 604, 1.2 },
  { "house", -106, 478, 490, 440, 1.2 },
  { "quay", 258, 650, 250, 980, 1.05 },
  { "pier", 382, 700, 472, 306, 1.2 },
  { "boats", 406, 876, 414, 316, 1.2 },
  { "stall", -104, 894, 430, 372, 1.2 },
  { "beach", 468, 1088, 374, 268, 1.2 },
  { "rope_left", -192, 1340, 470, 142, 1.1, "lamps" },
  { "rope_right", 516, 1340, 444, 142, 1.1, "lamps" },
  { "lamps", 216, 1110, 356, 364, 1.2 },
  { "light", -192, -88, 1152, 1200, 0.2 },
  { "front_left", -210, 1470, 320, 154, 0.6 },
  { "front_right", 650, 1470, 320, 154, 0.6 },
}
