-- The chains of the mine's six places, by the names of their pictures and texts. An item key consists of the first four
-- letters and the level: "cart1", "tool3". Each place has items of its own and four large objects: an emitter that runs
-- empty (`gives`), an endless one that needs rest (`rests`), a sight, and a barrier (`door`) that one item opens.
mines = {
  { finds = "jewels", gives = "cart", rests = "geode", sight = "engine", door = "planks" },
  { finds = "lake", gives = "crystals", rests = "pump", sight = "boat", door = "grating" },
  { finds = "critters", gives = "mushrooms", rests = "hollow_tree", sight = "trunk", door = "thorns" },
  { finds = "bones", gives = "tent", rests = "crane", sight = "skeleton", door = "ropes" },
  { finds = "sailors", gives = "sea_chest", rests = "barrel", sight = "wreck", door = "net" },
  { finds = "sun", gives = "fire_bowl", rests = "sun_fountain", sight = "shrine", door = "sun_door" },
}

function letters(name) return (name:gsub("_", ""):sub(1, 4)) end
