-- The Blossom Festival: its rewards, and how many blossoms each costs. In three days, a player with two short visits a
-- day earns most of them, a keen player all.
SKU = "golden_pass.4_99"

local costs = { 10, 12, 15, 25, 30, 35, 40, 46, 52, 58, 64, 70, 76, 84, 92, 100, 112, 128, 148, 200 }
local free = {
  { energy = 10 }, { gold = 10 }, { mg_items = { aa4 = 1 } }, { diamonds = 1 }, { mg_items = { bA1 = 1 } },
  { energy = 15 }, { gold = 10 }, { mg_items = { ab4 = 1 } }, { diamonds = 2 }, { mg_items = { bB1 = 1 } },
  { mg_items = { aa5 = 1 } }, { gold = 15 }, { mg_items = { sA1 = 1 } }, { diamonds = 2 }, { mg_items = { ei1 = 1 } },
  { energy = 20 }, { gold = 20 }, { mg_items = { ab5 = 1 } }, { diamonds = 5 }, { mg_items = { bB1 = 1, jA1 = 1 } },
}
-- No gold: it buys nothing once all gardens are finished.
local paid = {
  { energy = 40 }, { diamonds = 10 }, { mg_items = { bA1 = 2 } }, { diamonds = 15 }, { energy = 50 },
  { mg_items = { cE3 = 1 } }, { energy = 70 }, { diamonds = 15 }, { mg_items = { bB1 = 1 } }, { energy = 60 },
  { mg_items = { ei1 = 1 } }, { diamonds = 15 }, { diamonds = 20 }, { mg_items = { cE3 = 1 } }, { energy = 70 },
  { diamonds = 15 }, { mg_items = { bB1 = 1 } }, { energy = 120 }, { mg_items = { cE4 = 1 } },
  { diamonds = 20, mg_items = { jA1 = 1 } },
}

items = {}
for i, cost in ipairs(costs) do items[i] = { RewardFree = free[i], RewardPaid = paid[i], Cost = cost } end
