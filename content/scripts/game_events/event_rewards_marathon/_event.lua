-- Finn's Parcels, in order. The first two are free, so a player who stops at the first price has won something.
items = {
  { Reward = { energy = 10 } },
  { Reward = { mg_items = { bA1 = 1 } } },
  { Reward = { diamonds = 40, energy = 40 }, Sku = "parcels_1.0_99" },
  { Reward = { gold = 60 } },
  { Reward = { mg_items = { bB1 = 1 } } },
  { Reward = { diamonds = 100, energy = 80 }, Sku = "parcels_2.1_99" },
  { Reward = { energy = 50 } },
  { Reward = { mg_items = { ei1 = 1, sA1 = 1 } } },
  { Reward = { diamonds = 220, energy = 150 }, Sku = "parcels_3.4_99" },
  { Reward = { mg_items = { jA1 = 2, bB1 = 2 } } },
}
