-- Harvest Days: each order brings about as many points as gold, and the points unlock one reward after the other. In
-- three days, a player with two visits a day gets six or seven of them, a keen player all.
items = {
  { Cost = 40, Reward = { mg_items = { bA1 = 1 } } },
  { Cost = 60, Reward = { mg_items = { cE2 = 1 } } },
  { Cost = 90, Reward = { mg_items = { cG2 = 2 } } },
  { Cost = 130, Reward = { mg_items = { bB1 = 1 } } },
  { Cost = 180, Reward = { mg_items = { sA1 = 1 } } },
  { Cost = 240, Reward = { mg_items = { ei1 = 1 } } },
  { Cost = 300, Reward = { mg_items = { bA1 = 2 } } },
  { Cost = 380, Reward = { mg_items = { cD2 = 1 } } },
  { Cost = 450, Reward = { mg_items = { bB1 = 1, cE2 = 1 } } },
  { Cost = 530, Reward = { mg_items = { jA1 = 1, bB1 = 1 } } },
}
