-- The objects hidden in the greenhouse, one per line: its name, the code point of its rendered picture if it has one,
-- its size, and its places { x, y }: the centre, in the coordinates of the large pictures.
--   over     the large picture on which it lies; later ones cover it. A place may override it
--   turn     rotation in degrees
--   shadow   width of its shadow on the ground
--   group    objects that the search list shows as one entry
--   hard     difficulty, 1 to 3
--   use      the target on which a tool is used
-- If there are several places, each search picks one.
return {
  -- Objects of the search list.
  search = {
    { "butterfly_1", "1f98b", 58, { 676, 648 }, over = "room", turn = 24, group = "butterflies", hard = 2 },
    { "butterfly_2", "1f98b", 50, { 128, 318 }, over = "room", turn = -20, group = "butterflies", hard = 2 },
    { "butterfly_3", "1f98b", 48, { 246, 770 }, over = "rose_new", turn = 10, group = "butterflies", hard = 2 },
    { "snail", "1f40c", 44, { 458, 1250 }, { 726, 1006, over = "room" }, { 254, 722, over = "room" },
      over = "floor_right", shadow = 44, hard = 1 },
    { "ladybug", "1f41e", 38, { 204, 706 }, { 644, 742 }, { 684, 1216 }, over = "floor_right", turn = 40, hard = 3 },
    { "feather", "1fab6", 66, { 492, 984 }, { 306, 1190, over = "room" }, over = "room", turn = 20, hard = 2 },
    { "mushroom", "1f344", 38, { 668, 1006 }, { 172, 1124, over = "floor_left" }, over = "room", hard = 1 },
    { "glove", "1f9e4", 62, { 318, 432 }, over = "room", turn = 176, hard = 3 },
    { "scissors", "2702-fe0f", 70, { 136, 1112 }, over = "room", turn = 8, hard = 2 },
    { "straw_hat", "1f452", 100, { 178, 540 }, over = "stand", turn = 18, hard = 1 },
    { "magnifier", "1f50d", 62, { 484, 850 }, over = "bench_top", turn = 20, shadow = 40, hard = 1 },
    { "sunglasses", "1f576-fe0f", 58, { 574, 774 }, over = "bench_top", turn = -6, hard = 3 },
    { "spool", "1f9f5", 38, { 530, 1036 }, over = "room", hard = 3 },
    { "clock", "23f0", 50, { 545, 806 }, over = "room", hard = 2 },
    { "cup", "2615", 38, { 420, 716 }, over = "room", shadow = 38, hard = 1 },
    { "honey_pot", "1f36f", 48, { 86, 1006 }, over = "room", shadow = 44, hard = 3 },
    { "bell", "1f514", 32, { 286, 196 }, over = "room", hard = 3 },
    { "carrot", "1f955", 62, { 590, 1226 }, over = "room", turn = 150, hard = 2 },
    { "pear", "1f350", 40, { 734, 806 }, over = "room", hard = 3 },
    { "book", "1f4d7", 62, { 622, 1076 }, over = "room", turn = -14, shadow = 50, hard = 2 },
    { "teddy", "1f9f8", 60, { 84, 680 }, over = "room", shadow = 56, hard = 1 },
    { "paper_boat", nil, { 84, 54 }, { 418, 1200 }, { 884, 958 }, over = "room", hard = 1 },
    { "gnome", nil, { 56, 104 }, { 206, 1104 }, over = "room", shadow = 60, hard = 2 },
    { "nest", "1faba", 60, { 384, 120 }, over = "room", hard = 2 },
    { "gecko", "1f98e", 54, { 68, 470 }, over = "room", hard = 3 },
    { "paintbrush", "1f58c-fe0f", 70, { 274, 806 }, over = "room", turn = 140, hard = 2 },
    { "bee", "1f41d", 38, { 633, 236 }, over = "room", turn = -14, hard = 2 },
    { "clover", "1f340", 44, { 776, 738 }, over = "room", turn = 16, hard = 3 },
    { "socks", "1f9e6", 56, { 862, 560 }, over = "room", hard = 2 },
    -- Only visible after panning.
    { "owl", "1f989", 66, { -96, 512 }, over = "room", hard = 1 },
    { "kite", "1fa81", 92, { 856, 330 }, over = "room", turn = 12, hard = 1 },
    { "duck", "1f986", 58, { 882, 940 }, { 322, 1186 }, over = "room", hard = 1 },
    { "caterpillar", "1f41b", 52, { -122, 626 }, over = "room", turn = -8, hard = 3 },
    { "mouse", "1f401", 54, { -16, 1240 }, over = "room", shadow = 44, hard = 2 },
    { "turtle", "1f422", 62, { 520, 1336 }, { -70, 1270 }, over = "floor_right", shadow = 60, hard = 1 },
  },

  -- Tools: they go to the inventory and are used on a part of the scene.
  quest = {
    { "key", "1f5dd-fe0f", 58, { 664, 476 }, over = "room", turn = 60, use = "drawer" },
    { "watering_can", nil, { 136, 96 }, { 386, 1010 }, over = "room", shadow = 90, use = "rose" },
  },

  -- The targets of the tools: x, y, width, height. The drawer opens a close-up; the rose becomes `rose_new`, and the
  -- third butterfly appears with it.
  targets = { drawer = { 186, 890, 202, 78 }, rose = { 176, 750, 78, 118 } },

  -- Objects in the drawer; coordinates relative to its corner.
  drawer = {
    { "compass", "1f9ed", 80, { 468, 350 }, turn = 20, shadow = 56, hard = 2 },
    { "ring", "1f48d", 52, { 388, 372 }, turn = 30, shadow = 30, hard = 3 },
    { "die", "1f3b2", 55, { 498, 74 }, turn = 14, shadow = 36, hard = 1 },
    { "magnet", "1f9f2", 70, { 318, 96 }, turn = -30, shadow = 48, hard = 2 },
    { "chestnut", "1f330", 50, { 350, 260 }, turn = 160, shadow = 32, hard = 3 },
    { "puzzle_piece", "1f9e9", 60, { 222, 168 }, turn = 24, shadow = 40, hard = 2 },
  },
}
