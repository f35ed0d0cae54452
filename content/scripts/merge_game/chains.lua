-- The chains that guests order, and the emitters that produce them. A chain's key begins with "a".
-- { key, levels, pictures, difficulty, tab of the collections window }
chains = {
  { "aa", 10, "flowers", 1, 1 }, { "ab", 9, "birds", 1, 2 }, { "ac", 9, "fruit", 2, 3 }, { "ad", 9, "sea", 2, 4 },
  { "ae", 7, "boats", 3, 4 }, { "af", 8, "sweets", 3, 5 }, { "ag", 8, "homes", 4, 1 },
}

-- { key, pictures, the chain it produces, items until it rests }. Two emitters merge into a better one. Their pictures
-- move: templates/parts/growing.lua lists them.
emitters = {
  { "ea", "plant", "aa", 100 }, { "eb", "nest", "ab", 100 }, { "ec", "tree", "ac", 100 }, { "ed", "bucket", "ad", 100 },
  { "ee", "anchor", "ae", 80 }, { "ef", "teapot", "af", 80 }, { "eg", "toolbox", "ag", 80 },
}
