-- The pictures of the castle garden, from back to front; parts/garden.lua explains the numbers.
return {
  { "sky", -192, -88, 1152, 600, 0.5 },
  { "ground", -192, 212, 1152, 1412, 1 },
  { "castle", 92, 101, 577, 673, 1.2 },
  { "terrace", -192, 658, 1152, 232, 1.1 },
  { "avenue", 179, 858, 400, 766, 1.05 },
  { "trees_1", 138, 740, 130, 227, 1.2, "trees" },
  { "trees_2", 489, 740, 132, 227, 1.2, "trees" },
  { "fountain", 246, 839, 274, 275, 1.2 },
  { "glasshouse", -59, 847, 307, 274, 1.2 },
  { "peacocks", 525, 888, 273, 219, 1.2 },
  { "hedges", -192, 1098, 1152, 263, 1.1 },
  { "trees_3", 115, 1191, 171, 281, 1.2, "trees" },
  { "trees_4", 464, 1236, 169, 236, 1.2, "trees" },
  { "light", -192, -88, 1152, 1712, 0.2 },
  { "front_left", -210, 1470, 320, 154, 0.6 },
  { "front_right", 650, 1470, 320, 154, 0.6 },
}
