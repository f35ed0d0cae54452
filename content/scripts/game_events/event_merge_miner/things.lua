-- The chains of the mine's six places, by the names of their pictures and texts. An item key consists of the first four
-- letters and the level: "cart1", "tool3". Each place has a chain of its own and four large objects: an emitter that
-- runs empty, an endless one that needs rest, a sight, and a barrier that one item opens.
mines = {
  { chain = "jewels", emitter = "cart", endless = "geode", sight = "engine", barrier = "planks" },
  { chain = "lake", emitter = "crystals", endless = "pump", sight = "boat", barrier = "grating" },
  { chain = "critters", emitter = "mushrooms", endless = "hollow_tree", sight = "trunk", barrier = "thorns" },
  { chain = "bones", emitter = "tent", endless = "crane", sight = "skeleton", barrier = "ropes" },
  { chain = "sailors", emitter = "sea_chest", endless = "barrel", sight = "wreck", barrier = "net" },
  { chain = "sun", emitter = "fire_bowl", endless = "sun_fountain", sight = "shrine", barrier = "sun_door" },
}

function letters(name) return (name:gsub("_", ""):sub(1, 4)) end
