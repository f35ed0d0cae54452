-- Film Night: a present for each film. All that are left can be had at once for SKU.
SKU = "films.2_99"
rewards = {
  { energy = 10 }, { gold = 15 }, { mg_items = { bA1 = 1 } }, { energy = 10 },
  { diamonds = 1 }, { mg_items = { sA1 = 1 } }, { energy = 10 }, { diamonds = 3, mg_items = { bB1 = 1 } },
}
