-- The rewards of the mine's six places. Their total cost is exactly the number of points in a place: 200.
SKU = "mine_pass.4_99"

local costs = { 4, 5, 5, 6, 6, 7, 8, 8, 9, 9, 10, 10, 11, 12, 12, 13, 14, 15, 17, 19 }
local free = {
  { event_energy = 15 }, { gold = 10 }, { energy = 10 }, { diamonds = 1 }, { mg_items = { bA1 = 1 } },
  { event_energy = 20 }, { mg_items = { aa5 = 1 } }, { gold = 10 }, { diamonds = 2 }, { mg_items = { bB1 = 1 } },
  { event_energy = 25 }, { gold = 15 }, { energy = 15 }, { diamonds = 2 }, { mg_items = { ei1 = 1 } },
  { event_energy = 30 }, { mg_items = { sA1 = 1 } }, { mg_items = { ab5 = 1 } }, { diamonds = 5 },
}
-- No gold: it buys nothing once all gardens are finished.
local paid = {
  { event_energy = 40 }, { diamonds = 10 }, { energy = 40 }, { diamonds = 15 }, { mg_items = { bA1 = 2 } },
  { event_energy = 50 }, { energy = 70 }, { diamonds = 15 }, { energy = 60 }, { mg_items = { bB1 = 1 } },
  { event_energy = 60 }, { diamonds = 15 }, { diamonds = 20 }, { energy = 70 }, { mg_items = { ei1 = 1 } },
  { diamonds = 15 }, { event_energy = 80 }, { mg_items = { cE4 = 1 } }, { energy = 120 },
  { diamonds = 20, mg_items = { jA1 = 1 } },
}
-- The last free reward of each place
local last = {
  { diamonds = 5, mg_items = { jA1 = 1 } }, { diamonds = 5, mg_items = { bB1 = 1, sA1 = 1 } },
  { diamonds = 5, mg_items = { ei1 = 1, jA1 = 1 } }, { diamonds = 8, mg_items = { bB1 = 1, jA1 = 1 } },
  { diamonds = 8, mg_items = { ei1 = 1, jA1 = 1, sA1 = 1 } }, { diamonds = 15, mg_items = { bB1 = 2, jA1 = 2 } },
}

function extern_GetPassItemsTable(place)
  local items = {}
  for i, cost in ipairs(costs) do
    items[i] = { RewardFree = free[i] or last[place + 1], RewardPaid = paid[i], Cost = cost }
  end
  return items
end
