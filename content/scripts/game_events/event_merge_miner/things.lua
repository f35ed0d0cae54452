-- What the mine's six places are made of, by the names of its pictures and texts. An item's key begins with the first
-- four letters: "cart1", "tool3". Each place has finds of its own, and four large things: one that gives until it is
-- empty, one that rests in between, one to look at, and a door that opens for one find.
mines = {
  { finds = "jewels", gives = "cart", rests = "geode", sight = "engine", door = "planks" },
  { finds = "lake", gives = "crystals", rests = "pump", sight = "boat", door = "grating" },
  { finds = "critters", gives = "mushrooms", rests = "hollow_tree", sight = "trunk", door = "thorns" },
  { finds = "bones", gives = "tent", rests = "crane", sight = "skeleton", door = "ropes" },
  { finds = "sailors", gives = "sea_chest", rests = "barrel", sight = "wreck", door = "net" },
  { finds = "sun", gives = "fire_bowl", rests = "sun_fountain", sight = "shrine", door = "sun_door" },
}

function letters(name) return (name:gsub("_", ""):sub(1, 4)) end
