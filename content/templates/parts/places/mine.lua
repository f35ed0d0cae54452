-- The large objects of the mine's six places: an emitter and an endless emitter of 2 x 2 cells, a sight of 3 x 2, and a
-- barrier of 2 x 1. Most barriers break; those in `rises` are pulled up instead.
return {
  rises = { grating = true, sun_door = true },
  { "cart", "geode", "engine", "planks" },
  { "crystals", "pump", "boat", "grating" },
  { "mushrooms", "hollow_tree", "trunk", "thorns" },
  { "tent", "crane", "skeleton", "ropes" },
  { "sea_chest", "barrel", "wreck", "net" },
  { "fire_bowl", "sun_fountain", "shrine", "sun_door" },
}
